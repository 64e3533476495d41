import { fieldsOf } from '../../../../../shared/fields.ts';
import { readStreak, type StreakRecord } from '../../../data/progress/streak.ts';
import { readStoredText, writeStoredText } from '../../../data/storedText.ts';

/** What the account had when a stream began; null where nobody could say. */
export interface Baseline {
  streak: StreakRecord | null;
  balance: number | null;
}

/** Two starts as near as this are one, told twice: no stream of a minute has a recap. */
const SAME_START_MS = 60_000;

/** The relay may serve a stream for a while before the launcher knows its room again. */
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

/** A stream may outlast the launcher, and what it had brought by then counts, too. */
export function keepBaseline(userId: string, startedAt: number, { streak, balance }: Baseline): void {
  // As the web service tells it, to be read in the same way.
  const told = streak && {
    ...streak,
    ok: true,
    weeks: [],
    calendar: [...streak.calendar].map(([d, minutes]) => ({ d, minutes })),
  };
  const kept = [{ startedAt, streak: told, balance }, ...readKept(userId)].slice(0, KEPT);
  writeStoredText(keyOf(userId), JSON.stringify(kept));
}

/** Null for a stream that has just begun. */
export function keptBaseline(userId: string, startedAt: number): Baseline | null {
  const found = readKept(userId)
    .map(fieldsOf)
    .find((kept) => Math.abs(Number(kept.startedAt) - startedAt) < SAME_START_MS);
  if (!found) return null;
  const { streak, balance } = found;
  return { streak: readStreak(streak), balance: typeof balance === 'number' ? balance : null };
}
