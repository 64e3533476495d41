import type { Clock } from '../../src/main/clock.ts';
import type { GiftSent } from './roomEvents.ts';
import type { RoomGift } from './roomGifts.ts';
import type { Viewer } from './viewers.ts';

/** As a viewer's thumb does it. */
const TAP_MS = 180;
/** The streak stays open for so long after the last tap. */
const CLOSE_MS = 2500;
/** A streak of 500 does not arrive as 500 messages: the count jumps. */
const MOST_COPIES = 24;
/** Large gifts play one after the other. */
const LARGE_GIFT_MS = 1500;

interface Streak {
  groupId: string;
  shown: number;
  wanted: number;
  step: number;
  stop: () => void;
}

export interface GiftStreaks {
  /** More of a gift whose streak is still open makes that streak grow. */
  send(viewer: Viewer, gift: RoomGift, count: number): void;
  stop(): void;
}

export function createGiftStreaks(options: {
  clock: Clock;
  nextId: () => string;
  emit: (event: GiftSent) => void;
}): GiftStreaks {
  const { clock, nextId, emit } = options;
  const streaks = new Map<string, Streak>();
  const large = new Set<() => void>();

  function sendLarge(viewer: Viewer, gift: RoomGift, left: number): void {
    emit({ type: 'gift', msgId: nextId(), groupId: nextId(), gift, viewer, count: 1, closing: false });
    if (left <= 1) return;
    const stop = clock.after(LARGE_GIFT_MS, () => {
      large.delete(stop);
      sendLarge(viewer, gift, left - 1);
    });
    large.add(stop);
  }

  return {
    send(viewer, gift, count) {
      if (!gift.streak) return sendLarge(viewer, gift, count);
      const key = `${viewer.handle} ${gift.id}`;
      const open = streaks.get(key);
      const streak = open ?? { groupId: nextId(), shown: 0, wanted: 0, step: 1, stop: () => {} };
      streak.wanted += count;
      streak.step = Math.max(1, Math.ceil((streak.wanted - streak.shown) / MOST_COPIES));
      streaks.set(key, streak);

      const copy = (closing: boolean) =>
        emit({
          type: 'gift',
          msgId: nextId(),
          groupId: streak.groupId,
          gift,
          viewer,
          count: streak.shown,
          closing,
        });
      const tap = () => {
        streak.shown = Math.min(streak.wanted, streak.shown + streak.step);
        copy(false);
        streak.stop =
          streak.shown < streak.wanted
            ? clock.after(TAP_MS, tap)
            : clock.after(CLOSE_MS, () => {
                streaks.delete(key);
                copy(true);
              });
      };
      const wasTapping = streak.shown < streak.wanted - count;
      if (wasTapping) return;
      streak.stop();
      tap();
    },
    stop() {
      for (const { stop } of streaks.values()) stop();
      for (const stop of large) stop();
      streaks.clear();
      large.clear();
    },
  };
}
