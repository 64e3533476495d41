import { useRef } from 'react';
import { VIEWERS } from '../viewers.ts';

/** How long a streak stays open after its last gift, in ms. */
const STREAK_OPEN_MS = 2400;

/**
 * Returns a function that chooses the viewer who sends a gift. If the same gift is clicked repeatedly, it
 * returns the same viewer: only then the gifts are a streak.
 */
export function useStreakSender(): (gift: number) => string {
  const last = useRef({ gift: 0, handle: '', at: 0 });
  return (gift) => {
    const { gift: lastGift, handle, at: lastAt } = last.current;
    const now = performance.now();
    const isSame = gift === lastGift && now - lastAt < STREAK_OPEN_MS;
    const randomHandle = VIEWERS[Math.floor(Math.random() * VIEWERS.length)]?.handle ?? '';
    last.current = { gift, handle: isSame ? handle : randomHandle, at: now };
    return last.current.handle;
  };
}
