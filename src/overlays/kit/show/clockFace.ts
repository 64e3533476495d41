import { shot } from '../draw/replay.ts';
import { fmtClock } from '../texts/numbers.ts';

const BEAT_MS = 520;

/**
 * Writes seconds into a `wk-clock`; its last ones, from `urgentFrom` on, are red and beat. As the `second` of a
 * `countdown`, or by hand: 0 and a clock at rest never beat.
 */
export const clockFace = (clock: HTMLElement, urgentFrom = 10) => {
  const digits = document.createElement('span');
  digits.className = 'wk-num';
  clock.replaceChildren(digits);
  return (seconds: number, isRunning = true): void => {
    const isUrgent = isRunning && seconds > 0 && seconds <= urgentFrom;
    digits.textContent = fmtClock(seconds);
    clock.classList.toggle('urgent', isUrgent);
    if (isUrgent) shot(digits, 'beat', BEAT_MS);
  };
};
