import type { GiftEvent } from '../../shared/records/live.ts';

const STREAK_TIMEOUT_MS = 300_000;
const MAX_STREAKS = 2_000;

type NewGiftCount = number;

export interface GiftStreakDeltaCalculator {
  /** Returns how many gifts this event adds to its streak. 0 if it is a repetition. */
  streakDelta(gift: GiftEvent): NewGiftCount;
  readonly size: number;
  clear(): void;
}

/**
 * Calculates how many gifts each event of a streak adds. A streak is one gift that a viewer sends repeatedly,
 * and its events contain the growing count: 1, 2, 3. Services that got these counts would thank the viewer
 * for six gifts instead of three.
 */
export function createGiftStreakDeltaCalculator(now: () => number): GiftStreakDeltaCalculator {
  const streaks = new Map<string, { count: number; streakGroupId: string; lastEventAt: number }>();
  return {
    streakDelta({ giftType, giftId, sender, groupId, count: rawCount }) {
      const count = Math.max(1, Math.trunc(Number(rawCount)) || 1);
      if (giftType !== 1) return count;
      const streakKey = `${sender.toLowerCase()}|${giftId}`;
      const streakGroupId = String(groupId ?? '');
      const previousEvent = streaks.get(streakKey);
      const isContinued =
        previousEvent !== undefined &&
        now() - previousEvent.lastEventAt < STREAK_TIMEOUT_MS &&
        (previousEvent.streakGroupId === '' ||
          streakGroupId === '' ||
          previousEvent.streakGroupId === streakGroupId) &&
        count >= previousEvent.count;
      // Move the streak to the end. The streak that hasn't grown for the longest time is deleted first.
      streaks.delete(streakKey);
      if (streaks.size >= MAX_STREAKS) streaks.delete(streaks.keys().next().value ?? '');
      streaks.set(streakKey, { count, streakGroupId, lastEventAt: now() });
      return isContinued ? count - previousEvent.count : count;
    },
    get size() {
      return streaks.size;
    },
    clear: () => streaks.clear(),
  };
}
