import { shot } from '../draw/replay.ts';
import { fmtClock } from '../texts/numbers.ts';

const BEAT_MS = 520;

/**
 * Returns a function that shows seconds in a `wk-clock`, such as 1:05. Pass it to `createCountdown` as
 * `onSecond`, or call it yourself. The last `urgentSeconds` seconds are red and pulse. Pass false as
 * `isRunning` for a clock that hasn't started, which is never red.
 */
export const createCountdownDisplay = (clockElement: HTMLElement, urgentSeconds = 10) => {
  const digits = document.createElement('span');
  digits.className = 'wk-num';
  clockElement.replaceChildren(digits);
  return (remainingSeconds: number, isRunning = true): void => {
    const isUrgent = isRunning && remainingSeconds > 0 && remainingSeconds <= urgentSeconds;
    digits.textContent = fmtClock(remainingSeconds);
    clockElement.classList.toggle('urgent', isUrgent);
    if (isUrgent) shot(digits, 'beat', BEAT_MS);
  };
};
