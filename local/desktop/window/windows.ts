import type { BrowserWindow } from './BrowserWindow.ts';

/** The open windows of this process, and who hears when the last one has closed. */
class OpenWindows {
  focused: BrowserWindow | null = null;
  onLastClosed = () => {};
  /** A window called its closing off, and with it the quitting of the app. */
  refusedToClose = () => {};
  #open = new Set<BrowserWindow>();

  add(window: BrowserWindow): void {
    this.#open.add(window);
  }

  remove(window: BrowserWindow): void {
    this.#open.delete(window);
    if (this.#open.size === 0) this.onLastClosed();
  }

  all(): BrowserWindow[] {
    return [...this.#open];
  }
}

export const windows = new OpenWindows();
