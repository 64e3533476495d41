const clearCallbacks = new Set<() => void>();

/**
 * Registers a function that removes an account's data from memory. It is called when that account signs out
 * or another one signs in.
 */
export const clearOnAccountChange = (clear: () => void) => void clearCallbacks.add(clear);
/** Called when the signed-in account has changed. */
export const clearAccountData = () => clearCallbacks.forEach((clear) => clear());
