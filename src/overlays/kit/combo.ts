import type { GiftEvent } from '../../shared/records/live.ts';

type Gift = Pick<GiftEvent, 'count' | 'giftType' | 'repeatEnd'> & Partial<GiftEvent>;

export interface ComboTracker {
  /** How many new gifts this event stands for: 1 for each step of a streak, 0 for the close that restates it. */
  delta(gift: Gift | null | undefined): number;
  /** A streak's total, once, when it is settled; 0 before. */
  whole(gift: Gift | null | undefined): number;
  reset(): void;
}

/** At least 1: an event always stands for a gift. */
export const countOf = (gift: Pick<GiftEvent, 'count'>): number => Math.max(1, Number(gift.count) || 1);

export const isStreak = (gift: Pick<GiftEvent, 'giftType'>): boolean => gift.giftType === 1;

/** A streak arrives as 1, 2, 3 … 10 and a closing 10: adding those up would score 65. */
export const combo = (): ComboTracker => {
  const seen = new Map<string, number>();
  const key = (...parts: (string | number | undefined)[]) => parts.map((part) => part ?? '').join('\n');

  return {
    delta(gift) {
      if (!gift) return 0;
      const count = countOf(gift);
      if (!isStreak(gift)) return count;
      const streak = key('delta', gift.sender, gift.giftId, gift.groupId);
      const before = seen.get(streak);
      if (gift.repeatEnd) seen.delete(streak);
      else seen.set(streak, count);
      // Counts only rise within a streak: a lower one is the next streak, whose predecessor never closed.
      return before === undefined || count < before ? count : count - before;
    },

    whole(gift) {
      if (!gift) return 0;
      const count = countOf(gift);
      if (!isStreak(gift)) return count;
      // Without the group, so that the next streak's first event settles one that never closed.
      const streak = key('whole', gift.sender, gift.giftId);
      const before = seen.get(streak) ?? 0;
      if (gift.repeatEnd) {
        seen.delete(streak);
        return Math.max(count, before);
      }
      seen.set(streak, count);
      return count < before ? before : 0;
    },

    reset: () => seen.clear(),
  };
};
