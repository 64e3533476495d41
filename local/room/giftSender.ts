import type { Clock } from '../../src/main/clock.ts';
import type { RoomGiftEvent } from './roomEvents.ts';
import type { RoomGift } from './roomGifts.ts';
import type { Viewer } from './viewers.ts';

/** The time between two gifts of a streak, in ms: as fast as a viewer can tap. */
const COUNT_INTERVAL_MS = 180;
/** How long after its last gift a streak is closed, in ms. */
const CLOSE_AFTER_MS = 2500;
/**
 * How many events a streak has at most while its count rises. If a viewer sends more gifts at once, the count
 * rises in larger steps, as with TikTok.
 */
const MAX_EVENTS_PER_STREAK = 24;
/** The time between two large gifts of one viewer, in ms. Large gifts can't be sent as a streak. */
const LARGE_GIFT_INTERVAL_MS = 1500;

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
  cancelNextEvent: () => void;
}

export interface GiftSender {
  /**
   * Lets a viewer send gifts. If the viewer's streak of the same gift is still open, the gifts are added to
   * it.
   */
  sendGifts(viewer: Viewer, gift: RoomGift, count: number): void;
  stop(): void;
}

export function createGiftSender(options: {
  clock: Clock;
  createId: () => string;
  emitGiftEvent: (event: RoomGiftEvent) => void;
}): GiftSender {
  const { clock, createId, emitGiftEvent } = options;
  const streaks = new Map<string, Streak>();
  const largeGiftCancellers = new Set<() => void>();

  function sendLargeGifts(viewer: Viewer, gift: RoomGift, remainingCount: number): void {
    emitGiftEvent({
      type: 'gift',
      msgId: createId(),
      groupId: createId(),
      gift,
      viewer,
      count: 1,
      closing: false,
    });
    if (remainingCount <= 1) return;
    const stop = clock.after(LARGE_GIFT_INTERVAL_MS, () => {
      largeGiftCancellers.delete(stop);
      sendLargeGifts(viewer, gift, remainingCount - 1);
    });
    largeGiftCancellers.add(stop);
  }

  return {
    sendGifts(viewer, gift, count) {
      if (!gift.streak) return sendLargeGifts(viewer, gift, count);
      const key = `${viewer.handle} ${gift.id}`;
      const openStreak = streaks.get(key);
      const streak = openStreak ?? {
        groupId: createId(),
        sentCount: 0,
        targetCount: 0,
        countStep: 1,
        cancelNextEvent: () => {},
      };
      streak.targetCount += count;
      streak.countStep = Math.max(
        1,
        Math.ceil((streak.targetCount - streak.sentCount) / MAX_EVENTS_PER_STREAK),
      );
      streaks.set(key, streak);

      const sendEvent = (isClosing: boolean) =>
        emitGiftEvent({
          type: 'gift',
          msgId: createId(),
          groupId: streak.groupId,
          gift,
          viewer,
          count: streak.sentCount,
          closing: isClosing,
        });
      const sendNextEvent = () => {
        streak.sentCount = Math.min(streak.targetCount, streak.sentCount + streak.countStep);
        sendEvent(false);
        streak.cancelNextEvent =
          streak.sentCount < streak.targetCount
            ? clock.after(COUNT_INTERVAL_MS, sendNextEvent)
            : clock.after(CLOSE_AFTER_MS, () => {
                streaks.delete(key);
                sendEvent(true);
              });
      };
      const isStillCounting = streak.sentCount < streak.targetCount - count;
      if (isStillCounting) return;
      streak.cancelNextEvent();
      sendNextEvent();
    },
    stop() {
      for (const { cancelNextEvent } of streaks.values()) cancelNextEvent();
      for (const stop of largeGiftCancellers) stop();
      streaks.clear();
      largeGiftCancellers.clear();
    },
  };
}
