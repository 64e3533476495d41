import type { Browser } from './browser/browser.ts';

/** What the parts of this process share. The runner fills it in; without a runner, as in unit tests, nothing ends. */
export const desktop: {
  browser: Browser | null;
  phase: 'none' | 'starting' | 'ready';
  leave: (code: number) => void;
} = {
  browser: null,
  phase: 'none',
  leave: () => {},
};

/** Electron has these only once the app is ready: code that asks too early must fail here as well. */
export const needReady = (what: string): void => {
  if (desktop.phase === 'starting') throw new Error(`${what} can't be used before the app is ready.`);
};

export const runningBrowser = (): Browser => {
  if (!desktop.browser) throw new Error('Windows can only be opened once the app is ready.');
  return desktop.browser;
};
