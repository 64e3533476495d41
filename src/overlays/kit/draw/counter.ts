import { isOnScreen } from '../page/isOnScreen.ts';
import { createAnimationLoop } from './animationLoop.ts';
import { ease } from './tween.ts';

/**
 * Sets a new value, and lets the shown number count up to it. With `skipsAnimation`, the value appears
 * without counting, for instance when a page restores a total that viewers have already seen.
 */
type AnimateNumberTo = (value: number, skipsAnimation?: boolean) => void;

export interface AnimatedNumberOptions {
  /** Converts the number to text. By default, it is rounded, with a separator for thousands. */
  format?: (value: number) => string;
  /** How long it takes to reach a new value, in ms. */
  duration?: number;
  /** The first value. */
  from?: number;
}

/** Shows a number in the element. Returns the function that lets the number count up to a new value. */
export const counter = (
  numberElement: HTMLElement,
  {
    format = (value) => Math.round(value).toLocaleString(),
    duration: durationMs = 480,
    from: initialValue = 0,
  }: AnimatedNumberOptions = {},
): AnimateNumberTo => {
  let shownValue = initialValue;
  let startValue = initialValue;
  let targetValue = initialValue;
  let elapsedMs = 0;

  const writeNumber = (): void => {
    const text = format(shownValue);
    if (numberElement.textContent !== text) numberElement.textContent = text;
  };
  const countingLoop = createAnimationLoop(
    (seconds) => {
      elapsedMs += 1000 * seconds;
      const progress = Math.min(1, elapsedMs / (durationMs || 480));
      shownValue =
        progress === 1 ? targetValue : startValue + (targetValue - startValue) * ease.outCubic(progress);
      writeNumber();
      return progress < 1;
    },
    { maxStepSeconds: 1 },
  );

  writeNumber();
  return (value, skipsAnimation = false) => {
    if (skipsAnimation || !isOnScreen()) {
      shownValue = startValue = targetValue = value;
      writeNumber();
      return;
    }
    if (value === targetValue) return;
    targetValue = value;
    startValue = shownValue;
    // Start the time now, and not in the next frame. Otherwise, gifts that come before every frame would
    // restart it each time, and the number would never move.
    elapsedMs = 0;
    countingLoop.wake();
  };
};
