import { type App, BrowserWindow, ipcMain } from 'electron';
import { createSessionHandlers } from '../account/session.ts';
import { systemClock } from '../clock.ts';
import { createGameHandlers } from '../games/gameHandlers.ts';
import { withLaterHandlers } from '../hub/laterHandlers.ts';
import { createLauncher } from '../launcher.ts';
import { createGameRelays } from '../live/gameRelays.ts';
import { createLiveHandlers } from '../live/liveHandlers.ts';
import { createLocaleHandlers } from '../locale/localeHandlers.ts';
import type { EventLog } from '../log/eventLog.ts';
import { createAccountCopy } from '../stores/accountCopy.ts';
import { createGameSettings } from '../stores/gameSettings.ts';
import { openMainWindow } from '../windows/mainWindow.ts';
import { createNotices } from '../windows/notices.ts';
import { watchWindowShortcuts } from '../windows/shortcuts.ts';
import { windowControls } from '../windows/windowControls.ts';
import { createApplicationHandlers } from './applicationHandlers.ts';
import { removeOldExecutableCopies } from './oldExecutables.ts';

/**
 * The launcher's start, once the shell is ready. Every concern is built here from the launcher and brings its own
 * handlers: a new one adds its line where it belongs, and takes its channels out of `laterHandlers.ts`. What it must
 * know of the others it watches in `launcher` (the running game, the account, the language), or is given by name.
 */
export function startLauncher(app: App, log: EventLog, resourcesDir: string): void {
  if (process.platform === 'win32') {
    app.setAppUserModelId(app.isPackaged ? 'com.zanderloop.launcher' : process.execPath);
  }
  if (app.isPackaged) void removeOldExecutableCopies(process.execPath);
  watchWindowShortcuts(app);

  const { launcher, hub } = createLauncher(app, log, resourcesDir);
  const { surfaces, stores, session, game } = launcher;

  const gameSettings = createGameSettings(stores, game);

  const built = {
    // The application and its windows
    ...createApplicationHandlers(app),
    ...windowControls,
    ...createNotices(launcher),

    // The account and the language
    ...createSessionHandlers(session),
    ...createLocaleHandlers(launcher),

    // What is saved
    ...gameSettings.handlers,
    ...createAccountCopy({ ...gameSettings.copied }, (change) =>
      surfaces.toMain('cloud:local-changed', change),
    ),

    // Games
    ...createGameHandlers(launcher, { gameSettings }),

    // The stream
    ...createLiveHandlers(launcher),
    ...createGameRelays(launcher, systemClock.now),
  };
  hub.open(ipcMain, withLaterHandlers(built));

  openMainWindow(launcher);
  app.on('activate', () => {
    if (BrowserWindow.getAllWindows().length === 0) openMainWindow(launcher);
  });
}
