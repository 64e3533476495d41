import { copyFileSync, existsSync, renameSync, statSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { GAMES_BY_ID } from '../../shared/games/games.ts';

/** The co-host's own window is a child process like a game. */
const COHOST_EXECUTABLE = { id: 'puddle-window', name: 'Puddle.exe' };

export function gameExecutableName(gameId: string): string {
  if (gameId === COHOST_EXECUTABLE.id) return COHOST_EXECUTABLE.name;
  return GAMES_BY_ID.get(gameId)?.executable ?? `${gameId.replace(/[^A-Za-z0-9-]/g, '')}.exe`;
}

/**
 * Every game runs from a copy of the executable under its own name, because streaming programs list what they
 * can capture by that name. Null when there can be no copy.
 */
export function ensureGameExecutable(
  gameId: string,
  launcherExecutable: string,
  now: () => number = Date.now,
): string | null {
  const folder = dirname(launcherExecutable);
  const ownSource = join(folder, 'ZanderloopGame.exe');
  const target = join(folder, gameExecutableName(gameId));
  try {
    const source = existsSync(ownSource) ? ownSource : launcherExecutable;
    if (existsSync(target) && statSync(target).size === statSync(source).size) return target;
    try {
      copyFileSync(source, target);
    } catch {
      // The old copy still runs: it can be moved aside but not overwritten. The next start clears it away.
      renameSync(target, `${target}.old-${now()}`);
      copyFileSync(source, target);
    }
    return target;
  } catch {
    return null;
  }
}
