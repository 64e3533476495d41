import { guarded } from '../stream/hub.ts';

export interface Countdown {
  /** Runs for so long from now, whatever it did before: also what extends it */
  start(ms: number): void;
  stop(): void;
  /** ms; 0 when time is up, even before `end` has been called, and while it stands still */
  left(): number;
}

export interface CountdownOptions {
  /** The whole seconds left, at the start and at each change; 0 is `end` */
  second?: (seconds: number) => void;
  end: () => void;
}

/** Counts down by the clock, not by its own ticks, and wakes once a second: a hidden page comes back at the right time. */
export const countdown = ({ second, end }: CountdownOptions): Countdown => {
  let endsAt = 0;
  let timer = 0;
  let shown = 0;

  const tick = (): void => {
    const ms = endsAt - performance.now();
    if (ms <= 0) {
      timer = 0;
      end();
      return;
    }
    const seconds = Math.ceil(ms / 1000);
    // A little late, so that it never lands before the second has changed.
    timer = window.setTimeout(tick, ms - (seconds - 1) * 1000 + 1);
    if (seconds === shown) return;
    shown = seconds;
    guarded(() => second?.(seconds));
  };

  return {
    start(ms) {
      clearTimeout(timer);
      shown = 0;
      endsAt = performance.now() + ms;
      tick();
    },
    stop() {
      clearTimeout(timer);
      timer = 0;
    },
    left: () => (timer === 0 ? 0 : Math.max(0, endsAt - performance.now())),
  };
};
