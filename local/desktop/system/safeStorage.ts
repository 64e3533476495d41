const refuse = (): never => {
  throw new Error('This machine has no key store: nothing can be encrypted.');
};

/** There is no key store behind this host, and it says so instead of pretending. */
export const safeStorage = {
  isEncryptionAvailable: () => false,
  encryptString: refuse,
  decryptString: refuse,
};
