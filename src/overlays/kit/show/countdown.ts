import { isReceivingMissedEvents } from '../page/restorableState.ts';
import { runSafely } from '../stream/events.ts';
import { createTimerGroup } from './timerGroup.ts';

/** How often to check whether the page has received all missed events, in ms. */
const MISSED_EVENTS_CHECK_MS = 20;

export interface Countdown {
  /** Starts again with this time. Also call it to extend a running countdown. */
  start(ms: number): void;
  stop(): void;
  /**
   * Returns the time of the end, in ms since 1970; 0 if the countdown isn't running. For
   * `registerRestorableState`.
   */
  endsAt(): number;
  /**
   * Continues the countdown of the page that this one replaced. `endsAt` is what `endsAt()` returned on that
   * page; 0 stops the countdown. If this time has already passed, the countdown first waits for the events
   * that this page has missed, because they came before the end.
   */
  runUntil(endsAt: number): void;
  /** Returns the remaining time in ms; 0 if the countdown isn't running or has ended. */
  remainingMs(): number;
}

export interface CountdownOptions {
  /**
   * Called at the start and then every second, with the remaining seconds. Never called with 0: see `onEnd`.
   */
  onSecond?: (seconds: number) => void;
  onEnd: () => void;
}

/**
 * Creates a countdown. It calculates the remaining time from the clock, and doesn't count its own timer
 * calls. So it is still right after the page was hidden, when browsers delay timers.
 */
export const createCountdown = ({ onSecond, onEnd }: CountdownOptions): Countdown => {
  const timers = createTimerGroup();
  /** On the page's own clock, `performance.now()`. */
  let endTime = 0;
  let isRunning = false;
  let shownSeconds = 0;

  const update = (): void => {
    const ms = endTime - performance.now();
    if (ms <= 0 && isReceivingMissedEvents()) {
      timers.schedule(MISSED_EVENTS_CHECK_MS, update);
      return;
    }
    if (ms <= 0) {
      isRunning = false;
      onEnd();
      return;
    }
    const seconds = Math.ceil(ms / 1000);
    // Add 1 ms, so that the timer never runs before the second has changed.
    timers.schedule(ms - (seconds - 1) * 1000 + 1, update);
    if (seconds === shownSeconds) return;
    shownSeconds = seconds;
    runSafely(() => onSecond?.(seconds));
  };

  const remainingMs = (): number =>
    !isRunning ? 0 : Math.max(isReceivingMissedEvents() ? 1 : 0, endTime - performance.now());
  const stop = (): void => {
    timers.clear();
    isRunning = false;
  };
  const start = (ms: number): void => {
    stop();
    isRunning = true;
    shownSeconds = 0;
    endTime = performance.now() + ms;
    update();
  };

  return {
    start,
    stop,
    endsAt: () => (!isRunning ? 0 : Date.now() + endTime - performance.now()),
    runUntil: (endsAt) => (endsAt === 0 ? stop() : start(endsAt - Date.now())),
    remainingMs,
  };
};
