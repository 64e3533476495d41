import { fieldsOf } from '../../../../../shared/fields.ts';
import { readStreak, type StreakRecord } from '../../../data/progress/streak.ts';
import { readStored, writeStored } from '../../../data/storedText.ts';

/** What the account had when a stream began; null where nobody could say. */
export interface Baseline {
  streak: StreakRecord | null;
  balance: number | null;
}

/** Two starts as near as this are one, told twice: no stream of a minute has a recap. */
const SAME_START_MS = 60_000;

const keyOf = (userId: string) => `zl-stream-baseline:${userId}`;

/** A stream may outlast the launcher, and what it had brought by then counts, too. */
export function keepBaseline(userId: string, startedAt: number, { streak, balance }: Baseline): void {
  // As the web service tells it, to be read in the same way.
  const told = streak && {
    ...streak,
    ok: true,
    weeks: [],
    calendar: [...streak.calendar].map(([d, minutes]) => ({ d, minutes })),
  };
  writeStored(keyOf(userId), JSON.stringify({ startedAt, streak: told, balance }));
}

/** Null for a stream that has just begun. */
export function keptBaseline(userId: string, startedAt: number): Baseline | null {
  const kept = fieldsOf(JSON.parse(readStored(keyOf(userId)) ?? 'null'));
  if (!(Math.abs(Number(kept.startedAt) - startedAt) < SAME_START_MS)) return null;
  const { streak, balance } = kept;
  return { streak: readStreak(streak), balance: typeof balance === 'number' ? balance : null };
}
