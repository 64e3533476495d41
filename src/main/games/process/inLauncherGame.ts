import { systemClock } from '../../clock.ts';
import { tellPage } from '../../windows/tellPage.ts';
import { openGamePackage, serveGamePackage } from './gamePackage.ts';
import { withToken } from '../launch/gameUrl.ts';
import { showGameSplash } from './gameSplash.ts';
import { bringForward, openGameWindow } from './gameWindow.ts';
import type { GameHandle } from '../runningGame.ts';

const CLOSE_MS = 1_500;

export interface InLauncherStart {
  gameId: string;
  title: string;
  /** The game's address, with a placeholder where the token belongs. */
  url: string;
  token: string;
  /** The game's package, if it is played from one. */
  packageFile: string | null;
  resourcesDir: string;
}

/**
 * Opens a game's window in the launcher's own process: in development, and wherever a process of its own can't
 * be had. Rejects when the package can't be opened; null when the streamer has launched another game meanwhile.
 */
export async function openInLauncherGame(
  { gameId, title, url, token, packageFile, resourcesDir }: InLauncherStart,
  { isWanted, ended }: { isWanted(): boolean; ended(handle: GameHandle): void },
): Promise<GameHandle | null> {
  const files = packageFile === null ? null : await openGamePackage(packageFile);
  if (!isWanted()) {
    files?.close();
    return null;
  }
  const giveBackPackage = files ? serveGamePackage(files) : () => {};
  const window = openGameWindow(gameId, title, resourcesDir);
  const page = window.webContents;
  const handle: GameHandle = {
    gameId,
    send: (channel, ...args) => tellPage(page, channel, args),
    ended: new Promise((resolve) => window.once('closed', resolve)),
    close() {
      if (window.isDestroyed()) return;
      window.close();
      // A page that hangs would hold its window open.
      systemClock.after(CLOSE_MS, () => {
        if (!window.isDestroyed()) window.destroy();
      });
    },
    isSender: (sender) => !window.isDestroyed() && sender.page === page,
    focus: () => bringForward(window),
  };
  window.once('closed', () => {
    giveBackPackage();
    ended(handle);
  });
  void showGameSplash(window, resourcesDir)
    .then(() => (window.isDestroyed() ? undefined : window.loadURL(withToken(url, token))))
    // A page that fails to load says so itself.
    .catch(() => {});
  return handle;
}
