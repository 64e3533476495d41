import type { GiftEvent } from '../../../shared/records/live.ts';
import { remembered } from './memories.ts';

/** What a test or a demo must say of a gift to have it counted. */
export type CountedGift = Pick<GiftEvent, 'count' | 'giftType' | 'repeatEnd'> & Partial<GiftEvent>;

export interface ComboTracker {
  /** How many new gifts this event stands for: 1 for each step of a streak, 0 for the close that restates it. */
  delta(gift: CountedGift | null | undefined): number;
  /** A streak's total on its closing event; 0 before. */
  whole(gift: CountedGift | null | undefined): number;
  reset(): void;
}

/** At least 1: an event always stands for a gift. */
export const countOf = (gift: Pick<GiftEvent, 'count'>): number => Math.max(1, Number(gift.count) || 1);

/** Studio's test of several gifts looks like a streak, but comes in one event that nothing closes. */
export const isStreak = (gift: Pick<GiftEvent, 'giftType' | 'test'>): boolean =>
  gift.giftType === 1 && !gift.test;

/** One viewer's line of one gift: there its streaks follow one another. */
export const lineOf = (gift: Partial<GiftEvent>): string => `${gift.sender ?? ''}\n${gift.giftId || 0}`;

/** The room's own name for a streak; "" and "0" are none. */
export const groupOf = ({ groupId }: Partial<GiftEvent>): string =>
  groupId && groupId !== '0' ? groupId : '';

export const streakOf = (gift: Partial<GiftEvent>): string => `${lineOf(gift)}\n${groupOf(gift)}`;

/** What came of a streak before this page was there is not for it to count. */
const countedBefore = ({ told }: Partial<GiftEvent>): number | undefined =>
  told && told.sinceMs > performance.now() ? told.count : undefined;

/** A streak arrives as 1, 2, 3 … 10 and a closing 10: adding those up would score 65. */
export const combo = (): ComboTracker => {
  const seen = remembered({ steps: new Map<string, number>(), totals: new Map<string, number>() });

  return {
    delta(gift) {
      if (!gift) return 0;
      const count = countOf(gift);
      if (!isStreak(gift)) return count;
      const streak = streakOf(gift);
      const before = seen.steps.get(streak) ?? countedBefore(gift);
      if (gift.repeatEnd) seen.steps.delete(streak);
      else seen.steps.set(streak, count);
      // Counts only rise within a streak: a lower one is the next streak, whose predecessor never closed.
      return before === undefined || count < before ? count : count - before;
    },

    whole(gift) {
      if (!gift) return 0;
      const count = countOf(gift);
      if (!isStreak(gift)) return count;
      // Without the group, so that the next streak's first event settles one that never closed.
      const line = lineOf(gift);
      const before = seen.totals.get(line) ?? 0;
      if (gift.repeatEnd) {
        seen.totals.delete(line);
        return Math.max(count, before);
      }
      seen.totals.set(line, count);
      return count < before ? before : 0;
    },

    reset() {
      seen.steps.clear();
      seen.totals.clear();
    },
  };
};
