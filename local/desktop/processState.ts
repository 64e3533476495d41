import type { Browser } from './browser/browser.ts';

/**
 * State that all modules of this process share. `run.ts` and `startElectronReplacement` fill it in. In unit
 * tests it keeps these values, so `exitProcess` does nothing.
 */
export const processState: {
  browser: Browser | null;
  phase: 'none' | 'starting' | 'ready';
  exitProcess: (code: number) => void;
} = {
  browser: null,
  phase: 'none',
  exitProcess: () => {},
};

/** Throws if the app isn't ready yet, as Electron does for these features. */
export const throwIfAppIsStarting = (feature: string): void => {
  if (processState.phase === 'starting') throw new Error(`${feature} can't be used before the app is ready.`);
};

export const getBrowser = (): Browser => {
  if (!processState.browser) throw new Error('Windows can only be opened once the app is ready.');
  return processState.browser;
};
