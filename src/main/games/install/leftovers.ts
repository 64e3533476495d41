import { readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { GAMES } from '../../../shared/games/games.ts';
import { isAlive } from '../../isAlive.ts';
import { packageFileName } from './gamesFolder.ts';

/** What is on its way carries the number of the process that brings it. */
const PART = /\.(\d+)\.(?:tmp|part)$/;
const isOnItsWay = (name: string) => {
  const pid = Number(PART.exec(name)?.[1]);
  return pid > 0 && isAlive(pid);
};

/** Answers whether all of them could go. */
export async function removeFrom(folder: string, isOver: (name: string) => boolean): Promise<boolean> {
  const names = await readdir(folder).catch(() => []);
  const removals = names
    .filter(isOver)
    .map((name) => rm(join(folder, name), { recursive: true, force: true }));
  return (await Promise.allSettled(removals)).every(({ status }) => status === 'fulfilled');
}

const INSTALLER_PART = /^zanderloop-update-.+\.part$/i;

/**
 * Removes what launchers have left that were closed in mid-download, as well as replaced packages: a game's folder
 * holds its package and nothing else. What any launcher is still bringing stays, and so does every installer that is
 * whole. Answers whether all of it could go.
 */
export async function removeLeftovers(gamesFolder: string, installersFolder: string): Promise<boolean> {
  const areGone = await Promise.all([
    removeFrom(installersFolder, (name) => INSTALLER_PART.test(name) && !isOnItsWay(name)),
    ...GAMES.map(({ id }) =>
      removeFrom(join(gamesFolder, id), (name) => name !== packageFileName(id) && !isOnItsWay(name)),
    ),
  ]);
  return areGone.every(Boolean);
}
