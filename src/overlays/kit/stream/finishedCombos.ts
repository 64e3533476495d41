import type { GiftEvent } from '../../../shared/records/live.ts';
import { countOf, isStreak } from './combo.ts';

/**
 * Turns gift events into finished combos, each handed over once with its whole count: `on('gift', finishedCombos(…))`.
 * The launcher closes a streak that falls silent, for all pages at once: a timer here would make each its own end.
 */
export const finishedCombos =
  (finished: (gift: GiftEvent, count: number) => void): ((gift: GiftEvent | null | undefined) => void) =>
  (gift) => {
    if (gift && (gift.repeatEnd || !isStreak(gift))) finished(gift, countOf(gift));
  };
