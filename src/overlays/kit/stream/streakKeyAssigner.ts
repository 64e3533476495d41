import {
  type CountedGift,
  getGiftCount,
  isGiftInStreak,
  getSenderGiftKey,
  getTikTokStreakId,
  getStreakKey,
} from './combo.ts';
import { keepAcrossReloads } from './keepAcrossReloads.ts';

/** Counts the streaks for which TikTok has sent no id. */
type StreakNumber = number;

/**
 * Returns a function that returns a key for each gift event. All events of a streak get the same key. A gift
 * outside a streak gets a key of its own, and with `givesEachEventItsOwnKey`, every event does.
 *
 * The function remembers open streaks. Call it exactly once for every gift event, even for those that the
 * widget ignores.
 */
export const createStreakKeyAssigner = ({
  givesEachEventItsOwnKey = false,
}: { givesEachEventItsOwnKey?: boolean } = {}): ((gift: CountedGift) => string) => {
  /**
   * Numbers the streaks for which TikTok has sent no id. `runs` is the last number that was used. `open`
   * contains the open streaks by viewer and gift, each with its number (`run`).
   */
  const streakMemory = keepAcrossReloads({
    open: new Map<string, { count: number; run: StreakNumber }>(),
    runs: 0,
  });

  return (gift) => {
    const senderGiftKey = getSenderGiftKey(gift);
    if (givesEachEventItsOwnKey || !isGiftInStreak(gift))
      return `${senderGiftKey}\nmessage ${gift.msgId || ++streakMemory.runs}`;
    if (getTikTokStreakId(gift) !== '') return getStreakKey(gift);

    const count = getGiftCount(gift);
    const { open: streaksWithoutId } = streakMemory;
    const openStreak = streaksWithoutId.get(senderGiftKey);
    // The count never falls within a streak. So if it is lower, this is the viewer's next streak, and the
    // closing event of the previous one was lost.
    const isSameStreak = openStreak !== undefined && count >= openStreak.count;
    const streakNumber = isSameStreak ? openStreak.run : ++streakMemory.runs;
    if (gift.repeatEnd) streaksWithoutId.delete(senderGiftKey);
    else streaksWithoutId.set(senderGiftKey, { count, run: streakNumber });
    return `${senderGiftKey}\nrun ${streakNumber}`;
  };
};
