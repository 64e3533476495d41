import { asRecord } from '../../../../../shared/fields.ts';
import { readStreak, type StreakRecord } from '../../../data/progress/streak.ts';
import { readStoredText, writeStoredText } from '../../../data/storedText.ts';

/**
 * The account's streak and token balance at the start of a stream. The recap compares them with those after
 * the stream. Null if they couldn't be loaded.
 */
export interface StreamBaseline {
  streak: StreakRecord | null;
  balance: number | null;
}

/**
 * If two reported starts differ by less than this, in ms, they mean the same stream. Streams shorter than
 * this get no recap, so mixing them up does no harm.
 */
const SAME_START_MS = 60_000;

/**
 * How many baselines are stored. One isn't enough: after a restart of the launcher, the relay may first
 * report the same stream with a later start.
 */
const MAX_STORED = 2;

const getStorageKey = (userId: string) => `zl-stream-baseline:${userId}`;

function readStoredBaselines(userId: string): unknown[] {
  try {
    const storedBaselines: unknown = JSON.parse(readStoredText(getStorageKey(userId)) ?? '[]');
    return Array.isArray(storedBaselines) ? storedBaselines : [];
  } catch {
    return [];
  }
}

/**
 * Stores the baseline. If the launcher is restarted during the stream, the recap still covers the whole
 * stream.
 */
export function storeBaseline(userId: string, startedAt: number, { streak, balance }: StreamBaseline): void {
  // In the form of the web service's reply, so that `readStreak` can read it.
  const streakInServiceFormat = streak && {
    ...streak,
    ok: true,
    weeks: [],
    calendar: [...streak.calendar].map(([d, minutes]) => ({ d, minutes })),
  };
  const storedBaselines = [
    { startedAt, streak: streakInServiceFormat, balance },
    ...readStoredBaselines(userId),
  ].slice(0, MAX_STORED);
  writeStoredText(getStorageKey(userId), JSON.stringify(storedBaselines));
}

/** Returns the stored baseline of this stream. Null if the stream has just begun. */
export function readStoredBaseline(userId: string, startedAt: number): StreamBaseline | null {
  const storedBaseline = readStoredBaselines(userId)
    .map(asRecord)
    .find((entry) => Math.abs(Number(entry.startedAt) - startedAt) < SAME_START_MS);
  if (!storedBaseline) return null;
  const { streak, balance } = storedBaseline;
  return { streak: readStreak(streak), balance: typeof balance === 'number' ? balance : null };
}
