import { instanceId } from '../../kit/kit.ts';

const THIS_WIDGET_KEY = `zl-subtimer:${instanceId}`;
const LATEST_TIMER_KEY = 'zl-subtimer:@last';

const read = (key: string): unknown => {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null');
  } catch {
    return null;
  }
};

/** Returns the timer of this widget, and the one that any subathon timer in this browser has saved last. */
export const readStoredTimers = (): [timerOfThisWidget: unknown, latestTimerInBrowser: unknown] => [
  read(THIS_WIDGET_KEY),
  read(LATEST_TIMER_KEY),
];

/** Stores the timer in the browser. If that fails, the timer is lost when the page closes. */
export const storeTimer = (timer: object): void => {
  try {
    const text = JSON.stringify(timer);
    localStorage.setItem(THIS_WIDGET_KEY, text);
    localStorage.setItem(LATEST_TIMER_KEY, text);
  } catch {
    // The storage is disabled or full.
  }
};
