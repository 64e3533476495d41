const forgetters = new Set<() => void>();

/** The next account on this computer must not see what this one had. */
export const forgetWithAccount = (forget: () => void) => void forgetters.add(forget);
export const forgetAccount = () => forgetters.forEach((forget) => forget());
