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

/** This widget's own record, and the last one that any subathon clock of this browser has saved. */
export const readStoredClocks = (): [own: unknown, last: unknown] => [read(OWN_KEY), read(LAST_KEY)];

/** Without storage the clock lives as long as its page. */
export const storeClock = (clock: object): void => {
  try {
    const text = JSON.stringify(clock);
    localStorage.setItem(OWN_KEY, text);
    localStorage.setItem(LAST_KEY, text);
  } catch {
    // Refused or full.
  }
};
