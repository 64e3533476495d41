import { type Clock, systemClock, within } from '../clock.ts';
import type { Surfaces } from '../windows/surfaces.ts';

const PATIENCE_MS = 2000;

/**
 * Takes Studio's page away, and with its end everything is saved that the streamer was in the middle of. The answer
 * loads it anew, in the same window.
 */
export async function leaveStudio(
  { studio }: Pick<Surfaces, 'studio'>,
  clock: Clock = systemClock,
): Promise<() => void> {
  if (!studio || studio.isDestroyed()) return () => {};
  const load = (address: string) =>
    studio.loadURL(address).catch(() => {
      // Closed meanwhile.
    });
  const address = studio.webContents.getURL();
  await within(PATIENCE_MS, load('about:blank'), undefined, clock);
  return () => {
    if (!studio.isDestroyed()) void load(address);
  };
}
