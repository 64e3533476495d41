import type { GiftEvent } from '../../shared/records/live.ts';

const STREAK_TIMEOUT_MS = 300_000;
const MAX_STREAKS = 2_000;

export interface NewGiftsInStreakCounter {
  /** Returns how many gifts this event adds to its streak. 0 if it is a repetition. */
  streakDelta(gift: GiftEvent): number;
  readonly size: number;
  clear(): void;
}

/**
 * Calculates how many gifts each event of a streak adds. A streak is one gift that a viewer sends repeatedly,
 * and its events contain the growing count: 1, 2, 3. Services that got these counts would thank the viewer
 * for six gifts instead of three.
 */
export function createNewGiftsInStreakCounter(now: () => number): NewGiftsInStreakCounter {
  const streaks = new Map<string, { count: number; group: string; at: number }>();
  return {
    streakDelta({ giftType, giftId, sender, groupId, count: rawCount }) {
      const count = Math.max(1, Math.trunc(Number(rawCount)) || 1);
      if (giftType !== 1) return count;
      const streakKey = `${sender.toLowerCase()}|${giftId}`;
      const group = String(groupId ?? '');
      const previousEvent = streaks.get(streakKey);
      const isContinued =
        previousEvent !== undefined &&
        now() - previousEvent.at < STREAK_TIMEOUT_MS &&
        (previousEvent.group === '' || group === '' || previousEvent.group === group) &&
        count >= previousEvent.count;
      // Move the streak to the end. The streak that hasn't grown for the longest time is deleted first.
      streaks.delete(streakKey);
      if (streaks.size >= MAX_STREAKS) streaks.delete(streaks.keys().next().value ?? '');
      streaks.set(streakKey, { count, group, at: now() });
      return isContinued ? count - previousEvent.count : count;
    },
    get size() {
      return streaks.size;
    },
    clear: () => streaks.clear(),
  };
}
