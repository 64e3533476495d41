import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { app } from '../application/app.ts';
import { processState } from '../processState.ts';

const CIPHER = 'aes-256-gcm';
const KEY_BYTES = 32;
const IV_BYTES = 12;
const AUTH_TAG_BYTES = 16;

/**
 * Returns the key of the simulated system's user. Its file is beside the app's data, not inside: a copy of the
 * data on another computer can't be decrypted there.
 */
const getUserKey = (): Buffer => {
  if (!safeStorage.isEncryptionAvailable()) throw new Error('Encryption is not available.');
  const path = `${app.getPath('userData')}.key`;
  if (!existsSync(path)) writeFileSync(path, randomBytes(KEY_BYTES), { mode: 0o600 });
  return readFileSync(path);
};

/**
 * Electron's `safeStorage`. As in Electron, it can only be used when the app is ready, so unit tests have a
 * system that can't encrypt. End-to-end tests get one by replacing `isEncryptionAvailable`.
 */
export const safeStorage = {
  isEncryptionAvailable: (): boolean => processState.phase === 'ready',
  encryptString(text: string): Buffer {
    const iv = randomBytes(IV_BYTES);
    const cipher = createCipheriv(CIPHER, getUserKey(), iv);
    const content = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
    return Buffer.concat([iv, cipher.getAuthTag(), content]);
  },
  /** Throws if the text was encrypted with the key of another user. */
  decryptString(encrypted: Buffer): string {
    const contentStart = IV_BYTES + AUTH_TAG_BYTES;
    const decipher = createDecipheriv(CIPHER, getUserKey(), encrypted.subarray(0, IV_BYTES));
    decipher.setAuthTag(encrypted.subarray(IV_BYTES, contentStart));
    return decipher.update(encrypted.subarray(contentStart), undefined, 'utf8') + decipher.final('utf8');
  },
};
