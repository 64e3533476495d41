import type { BrowserWindow } from './BrowserWindow.ts';

/** The open windows of this process. */
class OpenWindows {
  focusedWindow: BrowserWindow | null = null;
  onLastClosed = () => {};
  /** Called when a window prevents its closing. The app then stops quitting. */
  onCloseCancelled = () => {};
  #openWindows = new Set<BrowserWindow>();

  add(window: BrowserWindow): void {
    this.#openWindows.add(window);
  }

  remove(window: BrowserWindow): void {
    this.#openWindows.delete(window);
    if (this.#openWindows.size === 0) this.onLastClosed();
  }

  getAll(): BrowserWindow[] {
    return [...this.#openWindows];
  }
}

export const windows = new OpenWindows();
