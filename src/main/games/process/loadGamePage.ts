import type { BrowserWindow } from 'electron';
import { whenCrashed } from '../../windows/whenCrashed.ts';

/** The browser engine drops a longer address without a word. */
export const LONGEST_ADDRESS = 2 * 1024 * 1024;

/** Answers why the page could not be loaded; null when it was, and when the window went elsewhere meanwhile. */
async function load(window: BrowserWindow, address: string): Promise<string | null> {
  try {
    await window.loadURL(address);
  } catch (error) {
    const { code, message } = error as { code?: string; message?: string };
    if (!window.isDestroyed() && code !== 'ERR_ABORTED') return `The page failed to load: ${code ?? message}`;
  }
  return null;
}

/**
 * Shows the game, and again whenever its page has crashed: the stream goes on. The address carries the game's
 * settings, so it is asked each time.
 */
export function loadGamePage(
  window: BrowserWindow,
  address: () => string | Promise<string>,
  tellFailure: (detail: string) => void,
): void {
  const loadNow = async () => {
    const failure = await load(window, await address());
    if (failure !== null) tellFailure(failure);
  };
  whenCrashed(window.webContents, () => void loadNow());
  void loadNow();
}
