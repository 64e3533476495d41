import { systemClock } from '../../clock.ts';
import { createGameHostView } from '../../cohost/gameHostView.ts';
import { type Hub, noteGamePage } from '../../hub/hub.ts';
import { openPlayablePackage, serveGamePackage } from './gamePackage.ts';
import { showGameSplash } from './gameSplash.ts';
import { createGamePage, GAME_CLOSE_MS } from './gamePage.ts';
import { bringForward, openGameWindow } from './gameWindow.ts';
import type { GameHandle } from '../runningGame.ts';
import { createOverlayFrame } from './overlayFrame.ts';

export interface InLauncherStart {
  gameId: string;
  title: string;
  /** What its window loads, as all is set now. */
  address(): string;
  /** The game's package, if it is played from one. */
  packageFile: string | null;
  resourcesDir: string;
}

export interface InLauncherHooks {
  /** Whether the streamer still waits for it once its package is open. */
  isWanted(): Promise<boolean>;
  ended(handle: GameHandle): void;
  /** For what is told in the game's place. */
  fromGame: Hub['receive'];
}

/**
 * Opens a game's window in the launcher's own process: in development, and wherever a process of its own can't
 * be had. Rejects when the package can't be opened; null when the streamer no longer waits for it.
 */
export async function openInLauncherGame(
  { gameId, title, address, packageFile, resourcesDir }: InLauncherStart,
  { isWanted, ended, fromGame }: InLauncherHooks,
): Promise<GameHandle | null> {
  const files = packageFile === null ? null : await openPlayablePackage(packageFile);
  if (!(await isWanted())) {
    files?.close();
    return null;
  }
  const giveBackPackage = files ? serveGamePackage(files) : () => {};
  const window = openGameWindow(gameId, title, resourcesDir);
  const page = window.webContents;
  noteGamePage(page, gameId);
  const game = createGamePage(window);
  const cohost = createGameHostView(window);
  const handle: GameHandle = {
    gameId,
    send(channel, ...args) {
      if (channel.startsWith('host:')) cohost.send(channel, args);
      else game.tell(channel, args);
    },
    ended: new Promise((resolve) => window.once('closed', resolve)),
    close() {
      if (window.isDestroyed()) return;
      game.close();
      // A page that hangs would hold its window open.
      systemClock.after(GAME_CLOSE_MS, () => {
        if (!window.isDestroyed()) window.destroy();
      });
    },
    get isLoading() {
      return !game.isThere;
    },
    isSender: (sender) => !window.isDestroyed() && sender.page === page,
    focus: () => bringForward(window),
    showOverlay: createOverlayFrame(window),
    showCohost: cohost.set,
  };
  window.once('closed', () => {
    giveBackPackage();
    ended(handle);
  });
  void showGameSplash(window, resourcesDir).then(() => {
    if (window.isDestroyed()) return;
    const sender = { page, isGone: () => window.isDestroyed(), reply: () => {} };
    game.load(address, (detail) => fromGame(sender, 'game:diag', [{ gameId, kind: 'boot.failed', detail }]));
  });
  return handle;
}
