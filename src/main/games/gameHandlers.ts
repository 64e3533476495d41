import type { Launcher } from '../launcher.ts';
import { createInstallHandlers } from './install/installHandlers.ts';
import { openGamesFolder } from './install/gamesFolder.ts';
import { createLaunchHandlers, type LaunchNeeds } from './launch/launchHandlers.ts';

/** Games on this machine: installing them (install/), launching them (launch/), and showing them (process/). */
export function createGameHandlers(launcher: Launcher, needs: LaunchNeeds) {
  const folder = openGamesFolder({ ...launcher, workingDir: process.cwd() });
  return {
    ...createInstallHandlers(launcher, folder),
    ...createLaunchHandlers(launcher, folder, needs),
  };
}
