import { readdir, rm, stat } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { GAMES } from '../../../shared/games/games.ts';
import type { GamesFolder } from './gamesFolder.ts';

/** Longer than any download waits for its next piece: what has grown since may still be on its way. */
const GROWING_MS = 120_000;

/**
 * Removes what broken-off downloads and replaced packages have left beside the games. Another launcher may be
 * downloading as well. Answers whether all of it could go.
 */
export async function removeLeftovers(
  folder: GamesFolder,
  isDownloading: (gameId: string) => boolean,
  now: number,
): Promise<boolean> {
  const removals = GAMES.filter(({ id }) => !isDownloading(id)).map(async ({ id }) => {
    const file = folder.packageFile(id) ?? '';
    const names = await readdir(dirname(file)).catch(() => []);
    const others = names.filter((name) => name !== basename(file)).map((name) => join(dirname(file), name));
    await Promise.all(
      others.map(async (path) => {
        const { mtimeMs } = await stat(path);
        if (now - mtimeMs > GROWING_MS) await rm(path, { recursive: true, force: true });
      }),
    );
  });
  return (await Promise.allSettled(removals)).every(({ status }) => status === 'fulfilled');
}
