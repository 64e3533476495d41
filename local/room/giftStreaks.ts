import type { Clock } from '../../src/main/clock.ts';
import type { RoomGiftEvent } from './roomEvents.ts';
import type { RoomGift } from './roomGifts.ts';
import type { Viewer } from './viewers.ts';

/** The time between two gifts of a streak, in ms: as fast as a viewer can tap. */
const COUNT_INTERVAL_MS = 180;
/** How long after its last gift a streak is closed, in ms. */
const CLOSE_MS = 2500;
/**
 * The most events for gifts that are sent at once. The count of longer streaks rises in larger steps, as with
 * TikTok.
 */
const MAX_EVENTS = 24;
/** The time between two large gifts, in ms. They can't be sent as a streak. */
const LARGE_GIFT_MS = 1500;

/** A streak that isn't closed yet. */
interface Streak {
  groupId: string;
  /** The count in the last event. */
  sentCount: number;
  /** The count that the streak will reach. */
  targetCount: number;
  /** By how much the count rises in each event. */
  countStep: number;
  /** Cancels the timer of the next event. */
  stop: () => void;
}

export interface GiftStreaks {
  /** Sends gifts. If the viewer's streak of the same gift is still open, it continues. */
  send(viewer: Viewer, gift: RoomGift, count: number): void;
  stop(): void;
}

export function createGiftStreaks(options: {
  clock: Clock;
  nextId: () => string;
  emit: (event: RoomGiftEvent) => void;
}): GiftStreaks {
  const { clock, nextId, emit } = options;
  const streaks = new Map<string, Streak>();
  const largeGiftTimers = new Set<() => void>();

  function sendLarge(viewer: Viewer, gift: RoomGift, remaining: number): void {
    emit({ type: 'gift', msgId: nextId(), groupId: nextId(), gift, viewer, count: 1, closing: false });
    if (remaining <= 1) return;
    const stop = clock.after(LARGE_GIFT_MS, () => {
      largeGiftTimers.delete(stop);
      sendLarge(viewer, gift, remaining - 1);
    });
    largeGiftTimers.add(stop);
  }

  return {
    send(viewer, gift, count) {
      if (!gift.streak) return sendLarge(viewer, gift, count);
      const key = `${viewer.handle} ${gift.id}`;
      const openStreak = streaks.get(key);
      const streak = openStreak ?? {
        groupId: nextId(),
        sentCount: 0,
        targetCount: 0,
        countStep: 1,
        stop: () => {},
      };
      streak.targetCount += count;
      streak.countStep = Math.max(1, Math.ceil((streak.targetCount - streak.sentCount) / MAX_EVENTS));
      streaks.set(key, streak);

      const sendEvent = (closing: boolean) =>
        emit({
          type: 'gift',
          msgId: nextId(),
          groupId: streak.groupId,
          gift,
          viewer,
          count: streak.sentCount,
          closing,
        });
      const sendNextEvent = () => {
        streak.sentCount = Math.min(streak.targetCount, streak.sentCount + streak.countStep);
        sendEvent(false);
        streak.stop =
          streak.sentCount < streak.targetCount
            ? clock.after(COUNT_INTERVAL_MS, sendNextEvent)
            : clock.after(CLOSE_MS, () => {
                streaks.delete(key);
                sendEvent(true);
              });
      };
      const isStillCounting = streak.sentCount < streak.targetCount - count;
      if (isStillCounting) return;
      streak.stop();
      sendNextEvent();
    },
    stop() {
      for (const { stop } of streaks.values()) stop();
      for (const stop of largeGiftTimers) stop();
      streaks.clear();
      largeGiftTimers.clear();
    },
  };
}
