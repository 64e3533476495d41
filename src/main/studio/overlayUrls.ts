import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { safeJoin } from '../games/process/staticFiles.ts';
import { OVERLAYS_FOLDER } from '../windows/shippedFiles.ts';

/** The URL of a widget page. `page` may have a query: "goal.html?label=Roses". */
export function getOverlayPageUrl(page: string): string {
  const [, file = '', query = ''] = /^([^?#]*)(.*)$/s.exec(page) ?? [];
  return pathToFileURL(join(OVERLAYS_FOLDER, file)).href + query;
}

/**
 * The URL of a file in a game's package. Without `gameId`, it is the running game's package, or that of the
 * scene that was requested last.
 */
export const getGameAssetUrl = (file: string, gameId = 'game'): string => `zlgame://${gameId}/${file}`;

/**
 * The path of a file within its game's folder or package: "lightning.html" for
 * "file:///C:/games/pixie-climb/lightning.html". Null for a URL that isn't a file of a game.
 */
export function getPathInGameFolder(url: string): string | null {
  if (!/^file:\/\//i.test(url)) return null;
  try {
    const path = decodeURIComponent(url.replace(/[?#].*$/s, '')).replaceAll('\\', '/');
    const file = /\/games\/[^/]+\/(.+)$/.exec(path)?.[1];
    // Remove the name of the game's package, which older launchers stored in URLs:
    // ".../pixie-climb.enc/lightning.html". The oldest packages were called ".asar".
    return file?.replace(/^[^/]+\.(enc|asar)\//i, '') ?? null;
  } catch {
    return null;
  }
}

const WIDGET_PAGE = /^file:\/\/.*\/overlays\/([^?#]+)(.*)$/is;

/**
 * Converts a saved URL to one that works now. The scene may come from another computer, or the launcher or
 * the game may have been moved since. `overlaysFolder`: the folder of this launcher's widgets.
 *
 * Returns undefined for any other file: a scene must not show the streamer's private files to the audience,
 * or load files from a stranger's computer.
 */
export function repairSavedOverlayUrl(url: string, overlaysFolder = OVERLAYS_FOLDER): string | undefined {
  if (!/^file:/i.test(url)) return url;
  const [, page = '', query = ''] = WIDGET_PAGE.exec(url) ?? [];
  const file = page && safeJoin(overlaysFolder, page);
  const gameFile = getPathInGameFolder(url);
  // Usually, don't check whether the widget's file exists: a widget that is missing here may belong to a
  // newer launcher. But if a launcher is installed in a folder called "games", the URL also looks like a file
  // of a game (`gameFile`). Then the widget must belong to this launcher, or its file must exist here.
  const isFromThisLauncher = url.startsWith(pathToFileURL(overlaysFolder).href);
  if (file && (gameFile === null || isFromThisLauncher || existsSync(file)))
    return pathToFileURL(file).href + query;
  return gameFile === null ? undefined : getGameAssetUrl(gameFile);
}
