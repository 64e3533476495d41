import { createHash, randomInt, timingSafeEqual } from 'node:crypto';
import type { SafeStorage } from 'electron';
import type { Store } from '../stores/stores.ts';
import type { AssistantSettings } from './assistantSettings.ts';

/** Letters and digits only: it is pasted into shells and files. */
const SIGNS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';
const LENGTH = 40;

export const makeKey = (): string =>
  Array.from({ length: LENGTH }, () => SIGNS[randomInt(SIGNS.length)]).join('');

const digest = (text: string) => createHash('sha256').update(text).digest();
/** Takes as long for a key that is nearly right as for any other. */
export const isSameKey = (a: string, b: string): boolean => timingSafeEqual(digest(a), digest(b));

export interface ConnectionKey {
  value(): string;
  /** Whatever knows the former one is shut out. */
  renew(): void;
}

type Sealing = Pick<SafeStorage, 'isEncryptionAvailable' | 'encryptString' | 'decryptString'>;

/** What an AI app shows to be let in. Where the system has no key store, it lasts until the launcher ends. */
export function createConnectionKey(settings: Store<AssistantSettings>, sealing: Sealing): ConnectionKey {
  let key: string | null = null;

  const renew = (): string => {
    const next = makeKey();
    key = next;
    const sealedKey = sealing.isEncryptionAvailable() ? sealing.encryptString(next).toString('base64') : '';
    settings.change((old) => ({ ...old, sealedKey }));
    return next;
  };
  const unseal = (): string | null => {
    const { sealedKey } = settings.value();
    if (sealedKey === '' || !sealing.isEncryptionAvailable()) return null;
    try {
      return sealing.decryptString(Buffer.from(sealedKey, 'base64'));
    } catch {
      // Sealed for another Windows user, or on another computer.
      return null;
    }
  };
  return { value: () => (key ??= unseal() ?? renew()), renew: () => void renew() };
}
