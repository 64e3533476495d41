import { recorded } from './recorded.ts';

/**
 * Electron's `shell`. It only records what the app opens. If the computer has a screen,
 * `startElectronReplacement` then opens the recorded link or file in the browser.
 */
export const shell = {
  openExternal: async (url: string): Promise<void> => recorded.recordOpened(url),
  openPath: async (path: string): Promise<string> => {
    recorded.recordOpened(path);
    return '';
  },
  showItemInFolder: (path: string): void => recorded.recordOpened(path),
  beep: (): void => {
    recorded.beeps++;
  },
};
