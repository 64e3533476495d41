import type { BrowserWindow } from 'electron';

/** The browser engine drops a longer address without a word. */
export const LONGEST_ADDRESS = 2 * 1024 * 1024;

/** Answers why the page could not be loaded; null when it was, and when the window went elsewhere meanwhile. */
export async function loadGamePage(window: BrowserWindow, address: string): Promise<string | null> {
  try {
    await window.loadURL(address);
  } catch (error) {
    const { code, message } = error as { code?: string; message?: string };
    if (!window.isDestroyed() && code !== 'ERR_ABORTED') return `The page failed to load: ${code ?? message}`;
  }
  return null;
}
