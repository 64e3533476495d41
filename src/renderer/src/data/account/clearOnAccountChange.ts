const forgetters = new Set<() => void>();

/** The next account on this computer must not see what this one had. */
export const clearOnAccountChange = (forget: () => void) => void forgetters.add(forget);
export const clearAccountData = () => forgetters.forEach((forget) => forget());
