/** The browser that the windows are drawn in, or null. Without a display the headless shell is preferred. */
export function findBrowser(options?: { display?: boolean }): string | null;
/** As findBrowser, but installs one where that needs no question; throws with the one command to run. */
export function ensureBrowser(options?: { say?: (line: string) => void }): string;
/** Whether windows can be shown on this machine's own screen. */
export function hasDisplay(): boolean;
