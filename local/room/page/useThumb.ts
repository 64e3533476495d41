import { useRef } from 'react';
import { VIEWERS } from '../viewers.ts';

/** A streak stays open for about so long. */
const SAME_HAND_MS = 2400;

/**
 * Who sends a gift when it may be anybody: the same viewer while the same gift is pressed again and again,
 * because only then it is a streak.
 */
export function useThumb(): (gift: number) => string {
  const last = useRef({ gift: 0, handle: '', at: 0 });
  return (gift) => {
    const { gift: before, handle, at } = last.current;
    const now = performance.now();
    const isSame = gift === before && now - at < SAME_HAND_MS;
    const picked = VIEWERS[Math.floor(Math.random() * VIEWERS.length)]?.handle ?? '';
    last.current = { gift, handle: isSame ? handle : picked, at: now };
    return last.current.handle;
  };
}
