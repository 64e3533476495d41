import { readStored, writeStored } from '../storedText.ts';

const OWNER = 'zl-sync-owner';
const TIME = 'zl-sync-';
const MARK = 'zl-sync-seen-';

/** When this computer and the account last had the same version of a setting, and what it looked like here. */
export interface SyncStamp {
  /** In ms; null when that never was. */
  time: number | null;
  mark: string | null;
}

const parse = (text: string | null) => {
  const time = Date.parse(text ?? '');
  return Number.isNaN(time) ? null : time;
};

export const readStamp = (key: string): SyncStamp => ({
  time: parse(readStored(TIME + key)),
  mark: readStored(MARK + key),
});

export function writeStamp(key: string, updatedAt: string | null, mark: string | null) {
  writeStored(TIME + key, updatedAt);
  writeStored(MARK + key, mark);
}

/** Stamps tell about one account. Another one has never met this computer. */
export function claimStamps(userId: string, keys: readonly string[]) {
  if (readStored(OWNER) === userId) return;
  for (const key of keys) writeStamp(key, null, null);
  writeStored(OWNER, userId);
}

export const ownsStamps = (userId: string) => readStored(OWNER) === userId;

/** Later than every version that this computer has seen, however slow its clock is. */
export const timeAfter = ({ time }: SyncStamp) =>
  new Date(Math.max(Date.now(), (time ?? 0) + 1)).toISOString();

/** Tells a changed document from an unchanged one. */
export async function markOf(document: object): Promise<string> {
  const bytes = new TextEncoder().encode(JSON.stringify(document));
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));
  return Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
