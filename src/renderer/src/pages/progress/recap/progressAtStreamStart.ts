import { asRecord } from '../../../../../shared/fields.ts';
import { readStreak, type StreakRecord } from '../../../data/progress/weeklyStreak.ts';
import { readStoredText, writeStoredText } from '../../../data/storedText.ts';

/**
 * The account's streak and token balance. The recap compares those at the start of a stream with those at its
 * end. Null if they couldn't be loaded.
 */
export interface AccountProgress {
  streak: StreakRecord | null;
  balance: number | null;
}

/**
 * If two reported starts differ by less than this, in ms, they mean the same stream. Streams shorter than
 * this get no recap, so mixing them up does no harm.
 */
const SAME_STREAM_TOLERANCE_MS = 60_000;

/**
 * For how many streams the start is stored. One isn't enough: after a restart of the launcher, the relay may
 * first report the same stream with a later start.
 */
const MAX_SAVED_STREAMS = 2;

const getStorageKey = (userId: string) => `zl-stream-baseline:${userId}`;

function readSavedStarts(userId: string): unknown[] {
  try {
    const savedStarts: unknown = JSON.parse(readStoredText(getStorageKey(userId)) ?? '[]');
    return Array.isArray(savedStarts) ? savedStarts : [];
  } catch {
    return [];
  }
}

/**
 * Stores the progress. If the launcher is restarted during the stream, the recap still covers the whole
 * stream.
 */
export function saveProgressAtStreamStart(
  userId: string,
  startedAt: number,
  { streak, balance }: AccountProgress,
): void {
  // In the form of the web service's reply, so that `readStreak` can read it.
  const storedStreak = streak && {
    ...streak,
    ok: true,
    weeks: [],
    calendar: [...streak.calendar].map(([d, minutes]) => ({ d, minutes })),
  };
  const savedStarts = [{ startedAt, streak: storedStreak, balance }, ...readSavedStarts(userId)].slice(
    0,
    MAX_SAVED_STREAMS,
  );
  writeStoredText(getStorageKey(userId), JSON.stringify(savedStarts));
}

/** Returns the progress that was stored at the start of this stream. Null if the stream has just begun. */
export function readProgressAtStreamStart(userId: string, startedAt: number): AccountProgress | null {
  const savedStart = readSavedStarts(userId)
    .map(asRecord)
    .find((entry) => Math.abs(Number(entry.startedAt) - startedAt) < SAME_STREAM_TOLERANCE_MS);
  if (!savedStart) return null;
  const { streak, balance } = savedStart;
  return { streak: readStreak(streak), balance: typeof balance === 'number' ? balance : null };
}
