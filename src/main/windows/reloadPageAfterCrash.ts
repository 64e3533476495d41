import type { WebContents } from 'electron';
import { systemClock } from '../clock.ts';

/**
 * If a page crashes twice within this time, an immediate reload doesn't help: the next one is delayed by this
 * time.
 */
const MIN_RELOAD_INTERVAL_MS = 10_000;

/**
 * Calls `reloadPage` after the page's process has crashed. Without a reload, its window would stay blank,
 * without even a close button.
 */
export function reloadPageAfterCrash(page: WebContents, reloadPage: () => void): void {
  let crashedAt = -Infinity;
  page.on('render-process-gone', () => {
    const delay = systemClock.now() - crashedAt > MIN_RELOAD_INTERVAL_MS ? 0 : MIN_RELOAD_INTERVAL_MS;
    crashedAt = systemClock.now();
    systemClock.after(delay, () => {
      if (!page.isDestroyed()) reloadPage();
    });
  });
}
