import type { Handlers } from '../ipc/handlers.ts';
import type { Launcher } from '../launcher.ts';

/**
 * Tells all windows when settings can't be saved, for instance because the disk is full. The streamer must
 * know: the changes would be lost when the launcher closes.
 */
export function createSaveFailureHandlers({
  stores,
  windows,
}: Pick<Launcher, 'stores' | 'windows'>): Pick<Handlers, 'settings:get-stuck'> {
  stores.isSaveFailing.subscribe((isFailing) => windows.sendToAllWindows('settings:stuck', isFailing));
  return { 'settings:get-stuck': () => stores.isSaveFailing.value };
}
