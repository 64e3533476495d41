import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { BrowserWindow } from 'electron';
import { systemClock, type Clock } from '../../clock.ts';

/** Long enough to be read once it has appeared… */
const SHOWN_MS = 2_900;
/** …and never longer than this from its start. */
const AT_MOST_MS = 6_900;

export const isSplash = (address: string) => address.endsWith('/splash/splash.html');

/** Shows the maker's splash in a game's window. Resolves when the game may be loaded there. */
export function showGameSplash(
  window: BrowserWindow,
  resourcesDir: string,
  clock: Clock = systemClock,
): Promise<void> {
  const file = join(resourcesDir, 'splash', 'splash.html');
  if (!existsSync(file) || window.isDestroyed()) return Promise.resolve();
  return new Promise((resolve) => {
    const stops = [clock.after(AT_MOST_MS, finish)];
    function finish() {
      for (const stop of stops) stop();
      resolve();
    }
    window.once('closed', finish);
    window.loadFile(file).then(() => stops.push(clock.after(SHOWN_MS, finish)), finish);
  });
}
