import { shot } from '../draw/replay.ts';
import { fmtClock } from '../texts/numbers.ts';

const BEAT_MS = 520;

/**
 * Returns a function that shows seconds in a `wk-clock`, such as 1:05. Pass it to `createCountdown` as
 * `onSecond`, or call it yourself. The last `urgentSeconds` seconds are red and pulse. Pass false as
 * `isRunning` for a clock that hasn't started, which is never red.
 */
export const createClockDisplay = (clock: HTMLElement, urgentSeconds = 10) => {
  const digits = document.createElement('span');
  digits.className = 'wk-num';
  clock.replaceChildren(digits);
  return (seconds: number, isRunning = true): void => {
    const isUrgent = isRunning && seconds > 0 && seconds <= urgentSeconds;
    digits.textContent = fmtClock(seconds);
    clock.classList.toggle('urgent', isUrgent);
    if (isUrgent) shot(digits, 'beat', BEAT_MS);
  };
};
