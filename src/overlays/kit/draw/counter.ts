import { isOnScreen } from '../page/onScreen.ts';
import { frameLoop } from './frameLoop.ts';
import { ease } from './tween.ts';

export interface CounterOptions {
  format?: (value: number) => string;
  /** ms */
  duration?: number;
  from?: number;
}

/**
 * A number that climbs to each new value. A rush of gifts reads as one continuous climb, never as a snap back. What is no
 * news to anybody stands there at once.
 */
export const counter = (
  element: HTMLElement,
  { format = (value) => Math.round(value).toLocaleString(), duration = 480, from = 0 }: CounterOptions = {},
): ((value: number, atOnce?: boolean) => void) => {
  let shown = from;
  let start = from;
  let target = from;
  let passed = 0;

  const write = (): void => {
    const text = format(shown);
    if (element.textContent !== text) element.textContent = text;
  };
  const loop = frameLoop(
    (seconds) => {
      passed += 1000 * seconds;
      const k = Math.min(1, passed / (duration || 480));
      shown = k === 1 ? target : start + (target - start) * ease.outCubic(k);
      write();
      return k < 1;
    },
    { maxSeconds: 1 },
  );

  write();
  return (value, atOnce = false) => {
    if (atOnce || !isOnScreen()) {
      shown = start = target = value;
      write();
      return;
    }
    if (value === target) return;
    target = value;
    start = shown;
    // Not from the next frame on: with a gift before each, it would never move.
    passed = 0;
    loop.wake();
  };
};
