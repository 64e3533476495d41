import type { GiftEvent } from '../../shared/records/live.ts';
import {
  hasGroupId,
  canForgetStreak,
  MAX_STREAK_PAUSE_MS,
  type ResumableStreak,
  streakKeyOf,
} from './giftStreakCloser.ts';

interface StreakAcrossGames {
  count: number;
  /**
   * How many gifts of the streak came before the running game was opened. They belong to the previous game.
   */
  countForPreviousGame: number;
  isClosed: boolean;
  lastEventAt: number;
}

/**
 * Calculates how many gifts of a streak belong to the running game. A streak is one gift that a viewer sends
 * repeatedly, with a growing count. Example: a streak has reached 3 when the game is opened. When it reaches
 * 7, the game gets a count of 4.
 */
export interface PreviousGameGiftFilter {
  /**
   * Returns the gift with the count for the running game. Null if no gifts of it came since the game was
   * opened.
   */
  removeGiftsOfPreviousGame(gift: GiftEvent): GiftEvent | null;
  /** Call this when another game has been opened. */
  handleGameChange(): void;
  /**
   * Continues streaks that another launcher process had counted before it ended. The game has already got
   * their gifts so far.
   */
  resumeStreaks(resumedStreaks: readonly Omit<ResumableStreak, 'closingEvent'>[]): void;
}

export function createPreviousGameGiftFilter(now: () => number): PreviousGameGiftFilter {
  /** The streaks, by `streakKeyOf`. The streak that hasn't grown for the longest time comes first. */
  const streaks = new Map<string, StreakAcrossGames>();

  /**
   * Whether a gift with the same key belongs to this streak. With a group id, it always does. Without one,
   * the gift must either raise the count of the open streak or repeat the streak's last event.
   */
  const isSameStreak = (gift: GiftEvent, { count, isClosed, lastEventAt }: StreakAcrossGames) =>
    hasGroupId(gift) ||
    (now() - lastEventAt < MAX_STREAK_PAUSE_MS &&
      ((gift.count > count && !isClosed) || (gift.count === count && gift.repeatEnd)));

  return {
    removeGiftsOfPreviousGame(gift) {
      // Only gifts of type 1 can be sent as a streak.
      if (gift.giftType !== 1) return gift;
      const time = now();
      const streakKey = streakKeyOf(gift);
      const knownStreak = streaks.get(streakKey);
      const previousCounts =
        knownStreak && isSameStreak(gift, knownStreak) ? knownStreak : { count: 0, countForPreviousGame: 0 };
      const { countForPreviousGame } = previousCounts;
      streaks.delete(streakKey);
      streaks.set(streakKey, {
        count: Math.max(gift.count, previousCounts.count),
        countForPreviousGame,
        isClosed: gift.repeatEnd,
        lastEventAt: time,
      });
      for (const [oldestStreakKey, { lastEventAt }] of streaks) {
        if (!canForgetStreak(streaks.size, time - lastEventAt)) break;
        streaks.delete(oldestStreakKey);
      }
      if (countForPreviousGame === 0) return gift;
      return gift.count > countForPreviousGame ? { ...gift, count: gift.count - countForPreviousGame } : null;
    },
    handleGameChange() {
      for (const knownStreak of streaks.values()) knownStreak.countForPreviousGame = knownStreak.count;
    },
    resumeStreaks(resumedStreaks) {
      for (const { streak: streakKey, count, wasSilent } of resumedStreaks)
        streaks.set(streakKey, {
          count,
          countForPreviousGame: count,
          isClosed: !wasSilent,
          lastEventAt: now(),
        });
    },
  };
}
