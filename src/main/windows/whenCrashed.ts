import type { WebContents } from 'electron';
import { systemClock } from '../clock.ts';

/** A page that dies again so soon needs more than another start: it gets some time. */
const REVIVE_GAP_MS = 10_000;

/** For a page whose process has died: without it, its window shows nothing, not even a button to close it. */
export function whenCrashed(page: WebContents, revive: () => void): void {
  let diedAt = -Infinity;
  page.on('render-process-gone', () => {
    const wait = systemClock.now() - diedAt > REVIVE_GAP_MS ? 0 : REVIVE_GAP_MS;
    diedAt = systemClock.now();
    systemClock.after(wait, () => {
      if (!page.isDestroyed()) revive();
    });
  });
}
