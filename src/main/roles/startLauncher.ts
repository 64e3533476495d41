import { type App, BrowserWindow, ipcMain } from 'electron';
import { createGames, type Games } from '../games/games.ts';
import type { Handlers } from '../hub/handlers.ts';
import { type Hub, openHub } from '../hub/hub.ts';
import { laterHandlers } from '../hub/laterHandlers.ts';
import { createLauncherHandlers } from '../hub/launcherHandlers.ts';
import { createSession } from '../account/session.ts';
import type { Launcher } from '../launcher.ts';
import { createLive, type Live } from '../live/live.ts';
import { createUiLocale } from '../locale/uiLocale.ts';
import type { EventLog } from '../log/eventLog.ts';
import { readSettings } from '../settings.ts';
import { createAccountCopy } from '../stores/accountCopy.ts';
import { openStores } from '../stores/stores.ts';
import { createMainWindow } from '../windows/mainWindow.ts';
import { createNotices } from '../windows/notices.ts';
import { BRIDGE_FILE, iconFile } from '../windows/shippedFiles.ts';
import { watchWindowShortcuts } from '../windows/shortcuts.ts';
import { createSurfaces } from '../windows/surfaces.ts';
import { windowControls } from '../windows/windowControls.ts';
import { onLastMoment } from './lastMoment.ts';
import { removeOldExecutableCopies } from './oldExecutables.ts';
import { allowGameMicrophone } from './permissions.ts';

/** The launcher's start, once the shell is ready: every concern is built here and meets the others. */
export function startLauncher(app: App, log: EventLog, resourcesDir: string): void {
  const { isPackaged } = app;
  if (process.platform === 'win32') {
    app.setAppUserModelId(isPackaged ? 'com.zanderloop.launcher' : process.execPath);
  }
  if (isPackaged) void removeOldExecutableCopies(process.execPath);

  watchWindowShortcuts(app);

  const surfaces = createSurfaces();
  const userDataDir = app.getPath('userData');
  const stores = openStores(userDataDir, {
    complain: (what, error) => log.log('settings', { what, error: String(error) }),
  });
  onLastMoment(app, () => stores.flush());
  const launcher: Launcher = {
    settings: readSettings(process.env),
    surfaces,
    session: createSession(() => surfaces.toMain('live:token-refresh')),
    log,
    stores,
    userDataDir,
    resourcesDir,
    isPackaged,
  };
  const locale = createUiLocale((code) => surfaces.toCapture('studio:locale', code));

  // The games pass on what their children send and end the stream's session; both are built from the games.
  let hub: Hub;
  let live: Live;
  const games: Games = createGames(launcher, {
    bridgeFile: BRIDGE_FILE,
    iconFile: iconFile(resourcesDir),
    allowMicrophone: allowGameMicrophone,
    setLocale(tag) {
      locale.setUiLocale(tag);
      return locale.code;
    },
    fromChild: (sender, channel, args) => hub.receive(sender, channel, args),
    endLiveSession: () => live.endLiveSession(),
  });
  live = createLive(launcher, games);

  const handlers: Handlers = {
    ...laterHandlers,
    ...windowControls,
    ...createNotices(launcher),
    ...createLauncherHandlers(app, launcher, locale, games),
    ...games.handlers,
    ...createAccountCopy({ ...games.settings.copied }, (change) =>
      surfaces.toMain('cloud:local-changed', change),
    ),
    ...live.handlers,
  };
  hub = openHub(
    ipcMain,
    handlers,
    {
      'main window': ({ page }) => page !== null && page === surfaces.main?.webContents,
      'Studio window': ({ page }) => page !== null && page === surfaces.studio?.webContents,
      'running Playground game': (sender) =>
        games.runningGameId() === 'playground' && games.isRunningGame(sender),
    },
    log,
  );

  /** Nothing of the launcher may be left running without its main window, whatever one of them does. */
  const closeCompanions = () => {
    const companions = [
      () => surfaces.capture?.isAlive() && surfaces.capture.destroy(),
      () => games.closeRunningGame(),
      () => surfaces.studio?.close(),
    ];
    for (const close of companions) {
      try {
        close();
      } catch {
        // It has just closed by itself.
      }
    }
  };
  const openMainWindow = () => createMainWindow(launcher, closeCompanions);
  openMainWindow();
  app.on('activate', () => {
    if (BrowserWindow.getAllWindows().length === 0) openMainWindow();
  });
}
