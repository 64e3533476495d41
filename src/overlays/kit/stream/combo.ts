import type { GiftEvent } from '../../../shared/records/live.ts';
import { keepAcrossReloads } from './keepAcrossReloads.ts';

// Counts gifts. A viewer can send the same gift many times in a row. This is a streak, also called a combo.
// Each of its events carries the count so far: three roses arrive as 1, 2, 3 and a closing 3. Adding these up
// would give 9.

/** The fields that are needed to count a gift. Tests and demos may leave out the others. */
export type CountedGift = Pick<GiftEvent, 'count' | 'giftType' | 'repeatEnd'> & Partial<GiftEvent>;

export interface ComboTracker {
  /**
   * Returns how many new gifts an event stands for. In a streak, this is usually 1 for each event, and 0 for
   * the closing event.
   */
  delta(gift: CountedGift | null | undefined): number;
  /** Returns the total of a streak at its closing event, and 0 before. */
  whole(gift: CountedGift | null | undefined): number;
  reset(): void;
}

/** TikTok's type for gifts that a viewer can send as a streak. */
const STREAK_GIFT_TYPE = 1;

/** Returns the event's `count`, but at least 1. */
export const getGiftCount = (gift: Pick<GiftEvent, 'count'>): number => Math.max(1, Number(gift.count) || 1);

/**
 * Returns whether the event belongs to a streak, so that a closing event will follow. Test gifts from Studio
 * look like a streak, but come as a single event.
 */
export const isGiftInStreak = ({ giftType, test: isTest }: Pick<GiftEvent, 'giftType' | 'test'>): boolean =>
  giftType === STREAK_GIFT_TYPE && !isTest;

/** Returns a key for a viewer and a gift. All of the viewer's streaks of this gift have the same key. */
export const getSenderGiftKey = (gift: Partial<GiftEvent>): string =>
  `${gift.sender ?? ''}\n${gift.giftId || 0}`;

/** Returns TikTok's id of the streak; "" if there is none. TikTok then sends "" or "0". */
export const getTikTokStreakId = ({ groupId }: Partial<GiftEvent>): string =>
  groupId && groupId !== '0' ? groupId : '';

/** Returns a key that all events of a streak have in common. */
export const getStreakKey = (gift: Partial<GiftEvent>): string =>
  `${getSenderGiftKey(gift)}\n${getTikTokStreakId(gift)}`;

/**
 * Returns how many gifts of the streak came before this page was opened. They must not be counted. Undefined
 * if there are none.
 */
const getCountBeforePageOpened = ({ told: earlierGifts }: Partial<GiftEvent>): number | undefined =>
  earlierGifts && earlierGifts.sinceMs > performance.now() ? earlierGifts.count : undefined;

/** Creates a tracker for a widget that counts gifts. Pass every gift event to it. */
export const combo = (): ComboTracker => {
  /**
   * The last counts of the open streaks. `steps` is for `delta`, by streak; `totals` for `whole`, by sender
   * and gift.
   */
  const latestStreakCounts = keepAcrossReloads({
    steps: new Map<string, number>(),
    totals: new Map<string, number>(),
  });

  const getNewGiftCount: ComboTracker['delta'] = (gift) => {
    if (!gift) return 0;
    const count = getGiftCount(gift);
    if (!isGiftInStreak(gift)) return count;
    const streakKey = getStreakKey(gift);
    const previousCount = latestStreakCounts.steps.get(streakKey) ?? getCountBeforePageOpened(gift);
    if (gift.repeatEnd) latestStreakCounts.steps.delete(streakKey);
    else latestStreakCounts.steps.set(streakKey, count);
    // The count never falls within a streak. So if it is lower, this is the viewer's next streak, and the
    // closing event of the previous one was lost.
    return previousCount === undefined || count < previousCount ? count : count - previousCount;
  };

  const getClosedStreakTotal: ComboTracker['whole'] = (gift) => {
    if (!gift) return 0;
    const count = getGiftCount(gift);
    if (!isGiftInStreak(gift)) return count;
    // Use a key without the streak's id, so that a viewer's next streak of this gift has the same one. If the
    // closing event of a streak is lost, the next streak then finds the old count here, and returns it.
    const key = getSenderGiftKey(gift);
    const previousCount = latestStreakCounts.totals.get(key) ?? 0;
    if (gift.repeatEnd) {
      latestStreakCounts.totals.delete(key);
      return Math.max(count, previousCount);
    }
    latestStreakCounts.totals.set(key, count);
    return count < previousCount ? previousCount : 0;
  };

  return {
    delta: getNewGiftCount,
    whole: getClosedStreakTotal,
    reset() {
      latestStreakCounts.steps.clear();
      latestStreakCounts.totals.clear();
    },
  };
};
