import { instanceId } from '../../kit/kit.ts';

const OWN = `zl-subtimer:${instanceId}`;
const LAST = 'zl-subtimer:@last';

const read = (key: string): unknown => {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null');
  } catch {
    return null;
  }
};

/** This widget's own record, and the last one that any subathon clock of this browser has saved. */
export const readClocks = (): [own: unknown, last: unknown] => [read(OWN), read(LAST)];

/** Without storage the clock lives as long as its page. */
export const writeClock = (clock: object): void => {
  try {
    const text = JSON.stringify(clock);
    localStorage.setItem(OWN, text);
    localStorage.setItem(LAST, text);
  } catch {
    // Refused or full.
  }
};
