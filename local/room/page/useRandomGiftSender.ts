import { useRef } from 'react';
import { VIEWERS } from '../viewers.ts';

/** How long a streak stays open after its last gift, in ms. */
const STREAK_OPEN_MS = 2400;

/**
 * Returns a function that chooses the viewer who sends a gift. If the same gift is clicked repeatedly, it
 * returns the same viewer: only then the gifts are a streak.
 */
export function useRandomGiftSender(): (giftId: number) => string {
  const lastGift = useRef({ giftId: 0, handle: '', time: 0 });
  return (giftId) => {
    const { giftId: lastGiftId, handle, time: lastTime } = lastGift.current;
    const now = performance.now();
    const continuesStreak = giftId === lastGiftId && now - lastTime < STREAK_OPEN_MS;
    const randomHandle = VIEWERS[Math.floor(Math.random() * VIEWERS.length)]?.handle ?? '';
    lastGift.current = { giftId, handle: continuesStreak ? handle : randomHandle, time: now };
    return lastGift.current.handle;
  };
}
