import { recorded } from './recorded.ts';

/** Programs outside the app: noted, never started. */
export const shell = {
  openExternal: async (url: string): Promise<void> => recorded.open(url),
  openPath: async (path: string): Promise<string> => {
    recorded.open(path);
    return '';
  },
  showItemInFolder: (path: string): void => recorded.open(path),
  beep: (): void => {
    recorded.beeps++;
  },
};
