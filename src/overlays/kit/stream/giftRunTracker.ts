import {
  type CountedGift,
  giftCountOf,
  isStreak,
  senderGiftKeyOf,
  streakIdOf,
  streakKeyOf,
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
export const createGiftRunTracker = ({ single: ignoresStreaks = false }: { single?: boolean } = {}): ((
  gift: CountedGift,
) => string) => {
  /**
   * `open`: the streaks without an id of TikTok's that haven't ended. `runs`: the number of the latest run.
   */
  const memory = passToNextPage({ open: new Map<string, { count: number; run: number }>(), runs: 0 });

  return (gift) => {
    const key = senderGiftKeyOf(gift);
    if (ignoresStreaks || !isStreak(gift)) return `${key}\nmessage ${gift.msgId || ++memory.runs}`;
    if (streakIdOf(gift) !== '') return streakKeyOf(gift);

    const count = giftCountOf(gift);
    const openStreak = memory.open.get(key);
    // The count never falls within a streak. So if it is lower, this is the viewer's next streak, and the
    // closing event of the previous one was lost.
    const runNumber = openStreak && count >= openStreak.count ? openStreak.run : ++memory.runs;
    if (gift.repeatEnd) memory.open.delete(key);
    else memory.open.set(key, { count, run: runNumber });
    return `${key}\nrun ${runNumber}`;
  };
};
