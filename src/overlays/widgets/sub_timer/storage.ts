import { instanceId } from '../../kit/kit.ts';

const OWN_KEY = `zl-subtimer:${instanceId}`;
const LAST_KEY = 'zl-subtimer:@last';

const read = (key: string): unknown => {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null');
  } catch {
    return null;
  }
};

/** Returns the timer of this widget, and the one that any subathon timer in this browser has saved last. */
export const readStoredSubathons = (): [own: unknown, last: unknown] => [read(OWN_KEY), read(LAST_KEY)];

/** Stores the timer in the browser. If that fails, the timer is lost when the page closes. */
export const storeSubathon = (subathon: object): void => {
  try {
    const text = JSON.stringify(subathon);
    localStorage.setItem(OWN_KEY, text);
    localStorage.setItem(LAST_KEY, text);
  } catch {
    // The storage is disabled or full.
  }
};
