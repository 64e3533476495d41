import type { GiftEvent } from '../../../shared/records/live.ts';
import { countOf, isStreak, lineOf, streakOf } from './combo.ts';
import { guarded } from './hub.ts';

/** A streak that nobody has added to for so long is over: a dropped connection took its closing event along. */
const QUIET_MS = 12_000;
/** How late that closing event may still turn up, once the launcher is connected again */
const LATE_MS = 600_000;

interface OpenStreak {
  streak: string;
  /** Its latest event */
  gift: GiftEvent;
  quiet: ReturnType<typeof setTimeout>;
}

/**
 * Turns gift events into finished combos, each handed over once with its whole count: `on('gift', finishedCombos(…))`.
 * No combo is lost because its closing event is.
 */
export const finishedCombos = (
  finished: (gift: GiftEvent, count: number) => void,
): ((gift: GiftEvent | null | undefined) => void) => {
  const open = new Map<string, OpenStreak>();
  /** What was handed over of streaks that had not closed */
  const settled = new Map<string, number>();

  const handOver = (gift: GiftEvent, count: number): void => {
    const rest = count - (settled.get(streakOf(gift)) ?? 0);
    if (rest > 0) finished(gift, rest);
  };

  /** Ends a line's streak without a closing event. */
  const settle = (line: string): void => {
    const last = open.get(line);
    if (!last) return;
    clearTimeout(last.quiet);
    open.delete(line);
    guarded(() => handOver(last.gift, countOf(last.gift)));
    settled.set(last.streak, countOf(last.gift));
    setTimeout(() => settled.delete(last.streak), LATE_MS);
  };

  return (gift) => {
    if (!gift) return;
    const count = countOf(gift);
    if (!isStreak(gift)) {
      finished(gift, count);
      return;
    }
    const line = lineOf(gift);
    const streak = streakOf(gift);
    const last = open.get(line);
    const before = last?.streak === streak ? countOf(last.gift) : 0;

    if (gift.repeatEnd) {
      if (last?.streak === streak) {
        clearTimeout(last.quiet);
        open.delete(line);
      }
      handOver(gift, Math.max(count, before));
      settled.delete(streak);
      return;
    }
    // Counts only rise within a streak: with a lower one, or under another name, the next has begun.
    if (last && (last.streak !== streak || count < before)) settle(line);
    else clearTimeout(last?.quiet);
    if (count <= (settled.get(streak) ?? 0)) settled.delete(streak);
    open.set(line, { streak, gift, quiet: setTimeout(() => settle(line), QUIET_MS) });
  };
};
