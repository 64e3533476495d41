import { fieldsOf } from '../../../../../shared/fields.ts';
import { readStreak, type StreakRecord } from '../../../data/progress/streak.ts';
import { readStoredText, writeStoredText } from '../../../data/storedText.ts';

/** The account's streak and tokens at the start of a stream. Null if they couldn't be loaded. */
export interface Baseline {
  streak: StreakRecord | null;
  balance: number | null;
}

/**
 * If two starts differ by less than this, in ms, they belong to the same stream. Two different streams can't
 * begin so close together, because there are only recaps for longer ones.
 */
const SAME_START_MS = 60_000;

/**
 * How many baselines are stored. One isn't enough: after a restart of the launcher, the relay may first
 * report the same stream with a later start.
 */
const KEPT = 2;

const keyOf = (userId: string) => `zl-stream-baseline:${userId}`;

function readKept(userId: string): unknown[] {
  try {
    const kept: unknown = JSON.parse(readStoredText(keyOf(userId)) ?? '[]');
    return Array.isArray(kept) ? kept : [];
  } catch {
    return [];
  }
}

/**
 * Stores the baseline. If the launcher is restarted during the stream, the recap still covers the whole
 * stream.
 */
export function keepBaseline(userId: string, startedAt: number, { streak, balance }: Baseline): void {
  // In the form of the web service's reply, so that `readStreak` can read it.
  const told = streak && {
    ...streak,
    ok: true,
    weeks: [],
    calendar: [...streak.calendar].map(([d, minutes]) => ({ d, minutes })),
  };
  const kept = [{ startedAt, streak: told, balance }, ...readKept(userId)].slice(0, KEPT);
  writeStoredText(keyOf(userId), JSON.stringify(kept));
}

/** Returns the stored baseline of this stream. Null if the stream has just begun. */
export function keptBaseline(userId: string, startedAt: number): Baseline | null {
  const found = readKept(userId)
    .map(fieldsOf)
    .find((kept) => Math.abs(Number(kept.startedAt) - startedAt) < SAME_START_MS);
  if (!found) return null;
  const { streak, balance } = found;
  return { streak: readStreak(streak), balance: typeof balance === 'number' ? balance : null };
}
