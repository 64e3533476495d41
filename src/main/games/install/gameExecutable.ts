import { existsSync } from 'node:fs';
import { copyFile, stat } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { GAMES_BY_ID } from '../../../shared/games/games.ts';
import { replaceFile } from './replaceFile.ts';

/** The co-host's window also runs in its own process, like a game. */
const COHOST_EXECUTABLE = { id: 'puddle-window', name: 'Puddle.exe' };

export function gameExecutableName(gameId: string): string {
  if (gameId === COHOST_EXECUTABLE.id) return COHOST_EXECUTABLE.name;
  return GAMES_BY_ID.get(gameId)?.executable ?? `${gameId.replace(/[^A-Za-z0-9-]/g, '')}.exe`;
}

/**
 * Makes sure that a game has its own copy of the launcher's program, such as "CubeMeld.exe", and returns its
 * path. Streaming software lists windows by program, so the streamer can choose the game by its name. Null if
 * the copy can't be created.
 */
export async function ensureGameExecutable(
  gameId: string,
  launcherExecutable: string,
): Promise<string | null> {
  const folder = dirname(launcherExecutable);
  const templateForGames = join(folder, 'ZanderloopGame.exe');
  const fileToCopy = existsSync(templateForGames) ? templateForGames : launcherExecutable;
  const copyForThisGame = join(folder, gameExecutableName(gameId));
  const getFileSize = (file: string) => stat(file).then(({ size }) => size);
  try {
    if ((await getFileSize(copyForThisGame).catch(() => null)) === (await getFileSize(fileToCopy)))
      return copyForThisGame;
    // Create the copy under a temporary name. Otherwise a launch could find an incomplete program.
    const tempFile = `${copyForThisGame}.new-${Date.now()}`;
    await copyFile(fileToCopy, tempFile);
    await replaceFile(tempFile, copyForThisGame);
    return copyForThisGame;
  } catch {
    return null;
  }
}
