import { systemClock } from '../../clock.ts';
import { createGameHostView } from '../../cohost/gameHostView.ts';
import { type IpcRouter, registerGamePage } from '../../ipc/ipcRouter.ts';
import { openPlayablePackage, setRunningGamePackage } from './gamePackage.ts';
import { showGameSplash } from './gameSplash.ts';
import { createGamePageController, GAME_CLOSE_TIMEOUT_MS } from './gamePage.ts';
import { focusWindow, openGameWindow } from './gameWindow.ts';
import type { GameHandle } from '../runningGame.ts';
import { createInGameOverlaySetter } from './overlaySetter.ts';

export interface GameInLauncherProcessOptions {
  gameId: string;
  title: string;
  /** The URL for the game's window, with the current settings. */
  getUrl(): string;
  /** The game's package. Null for an unpacked game. */
  packageFile: string | null;
  resourcesDir: string;
}

export interface GameInLauncherProcessCallbacks {
  /**
   * Called after the package was opened. Resolves with false if the streamer has stopped the launch, or
   * started another game.
   */
  isLaunchStillWanted(): Promise<boolean>;
  onEnded(gameHandle: GameHandle): void;
  /** Handles a message as if the game's page had sent it. */
  onMessage: IpcRouter['receive'];
}

/**
 * Runs a game in the launcher's own process: in development, and if the game's own process can't be started.
 * Rejects if the package can't be opened. Resolves with null if the launch was stopped meanwhile.
 */
export async function openGameInLauncherProcess(
  { gameId, title, getUrl, packageFile, resourcesDir }: GameInLauncherProcessOptions,
  { isLaunchStillWanted, onEnded, onMessage }: GameInLauncherProcessCallbacks,
): Promise<GameHandle | null> {
  const gamePackage = packageFile === null ? null : await openPlayablePackage(packageFile);
  if (!(await isLaunchStillWanted())) {
    gamePackage?.close();
    return null;
  }
  const closePackage = gamePackage ? setRunningGamePackage(gamePackage) : () => {};
  const window = openGameWindow(gameId, title, resourcesDir);
  const page = window.webContents;
  registerGamePage(page, gameId);
  const gamePage = createGamePageController(window);
  const cohost = createGameHostView(window);
  const gameHandle: GameHandle = {
    gameId,
    send(channel, ...args) {
      if (channel.startsWith('host:')) cohost.send(channel, args);
      else gamePage.send(channel, args);
    },
    whenEnded: new Promise((resolve) => window.once('closed', resolve)),
    close() {
      if (window.isDestroyed()) return;
      gamePage.close();
      // If the page hangs, it can prevent its window from closing. Then close the window by force.
      systemClock.after(GAME_CLOSE_TIMEOUT_MS, () => {
        if (!window.isDestroyed()) window.destroy();
      });
    },
    get isLoading() {
      return !gamePage.isReady;
    },
    isSender: (sender) => !window.isDestroyed() && sender.page === page,
    focus: () => focusWindow(window),
    showOverlay: createInGameOverlaySetter(window),
    showCohost: cohost.showAt,
  };
  window.once('closed', () => {
    closePackage();
    onEnded(gameHandle);
  });
  void showGameSplash(window, resourcesDir).then(() => {
    if (window.isDestroyed()) return;
    const sender = { page, isGone: () => window.isDestroyed(), reply: () => {} };
    gamePage.load(getUrl, (detail) =>
      onMessage(sender, 'game:diag', [{ gameId, kind: 'boot.failed', detail }]),
    );
  });
  return gameHandle;
}
