import { useRef } from 'react';
import { VIEWERS } from '../viewers.ts';

/** How long a streak stays open after its last gift, in ms. */
const STREAK_OPEN_MS = 2400;

/**
 * Returns a function that chooses the viewer who sends a gift. If the same gift is clicked repeatedly, it
 * returns the same viewer: only then the gifts are a streak.
 */
export function useStreakSender(): (gift: number) => string {
  const lastSent = useRef({ gift: 0, handle: '', time: 0 });
  return (gift) => {
    const { gift: lastGift, handle, time: lastTime } = lastSent.current;
    const now = performance.now();
    const isSame = gift === lastGift && now - lastTime < STREAK_OPEN_MS;
    const randomHandle = VIEWERS[Math.floor(Math.random() * VIEWERS.length)]?.handle ?? '';
    lastSent.current = { gift, handle: isSame ? handle : randomHandle, time: now };
    return lastSent.current.handle;
  };
}
