import type { Browser } from './browser/browser.ts';

/** What the parts of this process share. The runner fills it in; without a runner, as in unit tests, nothing ends. */
export const desktop: { browser: Browser | null; leave: (code: number) => void } = {
  browser: null,
  leave: () => {},
};

export const runningBrowser = (): Browser => {
  if (!desktop.browser) throw new Error('Windows can only be opened once the app is ready.');
  return desktop.browser;
};
