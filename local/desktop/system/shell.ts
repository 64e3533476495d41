import { recorded, say } from './recorded.ts';

const open = (what: string): void => {
  recorded.opened.push(what);
  say(`would open ${what}`);
};

/** Programs outside the app. None is started: a test must not open a browser on somebody's machine. */
export const shell = {
  openExternal: async (url: string): Promise<void> => open(url),
  openPath: async (path: string): Promise<string> => {
    open(path);
    return '';
  },
  showItemInFolder: (path: string): void => open(path),
  beep: (): void => {
    recorded.beeps++;
  },
};
