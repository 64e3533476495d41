const throwUnavailable = (): never => {
  throw new Error('This machine has no key store: nothing can be encrypted.');
};

/** Electron's `safeStorage` on a system without a key store. It reports that encryption isn't available. */
export const safeStorage = {
  isEncryptionAvailable: () => false,
  encryptString: throwUnavailable,
  decryptString: throwUnavailable,
};
