import { isOnScreen } from '../page/isOnScreen.ts';
import { createFrameLoop } from './frameLoop.ts';
import { ease } from './tween.ts';

export interface CounterOptions {
  /** Converts the number to text. By default, it is rounded, with a separator for thousands. */
  format?: (value: number) => string;
  /** How long it takes to reach a new value, in ms. */
  duration?: number;
  /** The first value. */
  from?: number;
}

/**
 * Shows a number that counts up to each new value. Returns the function that sets the value. With `atOnce`,
 * the value appears without counting, for instance when a page restores a total that viewers have already
 * seen.
 */
export const counter = (
  element: HTMLElement,
  {
    format = (value) => Math.round(value).toLocaleString(),
    duration: durationMs = 480,
    from: initialValue = 0,
  }: CounterOptions = {},
): ((value: number, atOnce?: boolean) => void) => {
  let shownValue = initialValue;
  let start = initialValue;
  let target = initialValue;
  let elapsedMs = 0;

  const write = (): void => {
    const text = format(shownValue);
    if (element.textContent !== text) element.textContent = text;
  };
  const loop = createFrameLoop(
    (seconds) => {
      elapsedMs += 1000 * seconds;
      const progress = Math.min(1, elapsedMs / (durationMs || 480));
      shownValue = progress === 1 ? target : start + (target - start) * ease.outCubic(progress);
      write();
      return progress < 1;
    },
    { maxStepSeconds: 1 },
  );

  write();
  return (value, atOnce = false) => {
    if (atOnce || !isOnScreen()) {
      shownValue = start = target = value;
      write();
      return;
    }
    if (value === target) return;
    target = value;
    start = shownValue;
    // Don't wait for the next frame to start the time. If a gift came before every frame, the number would
    // never move.
    elapsedMs = 0;
    loop.wake();
  };
};
