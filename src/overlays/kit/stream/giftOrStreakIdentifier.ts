import {
  type CountedGift,
  getGiftCount,
  belongsToStreak,
  getSenderGiftKey,
  getStreakId,
  getStreakKey,
} from './combo.ts';
import { passToNextPage } from './passToNextPage.ts';

/**
 * Returns a function that gives each gift event the id of its run. A run is a streak, or a single gift
 * outside a streak. So two events with the same id belong to the same streak. With `single`, every event is a
 * run of its own.
 *
 * The function remembers open streaks. Call it exactly once for every gift event, even for those that the
 * widget ignores.
 */
export const createGiftOrStreakIdentifier = ({ single: ignoresStreaks = false }: { single?: boolean } = {}): ((
  gift: CountedGift,
) => string) => {
  /**
   * `open`: the streaks without an id of TikTok's that haven't ended. `runs`: the number of the latest run.
   */
  const memory = passToNextPage({ open: new Map<string, { count: number; run: number }>(), runs: 0 });

  return (gift) => {
    const key = getSenderGiftKey(gift);
    if (ignoresStreaks || !belongsToStreak(gift)) return `${key}\nmessage ${gift.msgId || ++memory.runs}`;
    if (getStreakId(gift) !== '') return getStreakKey(gift);

    const count = getGiftCount(gift);
    const openStreak = memory.open.get(key);
    // The count never falls within a streak. So if it is lower, this is the viewer's next streak, and the
    // closing event of the previous one was lost.
    const streakNumber = openStreak && count >= openStreak.count ? openStreak.run : ++memory.runs;
    if (gift.repeatEnd) memory.open.delete(key);
    else memory.open.set(key, { count, run: streakNumber });
    return `${key}\nrun ${streakNumber}`;
  };
};
