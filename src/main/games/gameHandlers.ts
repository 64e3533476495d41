import type { Launcher } from '../launcher.ts';
import { createInstallHandlers } from './install/installHandlers.ts';
import type { GamesFolder } from './install/gamesFolder.ts';
import { createLaunchHandlers, type LaunchNeeds } from './launch/launchHandlers.ts';

/** Games on this machine: installing them (install/), launching them (launch/), and showing them (process/). */
export const createGameHandlers = (launcher: Launcher, folder: GamesFolder, needs: LaunchNeeds) => ({
  ...createInstallHandlers(launcher, folder),
  ...createLaunchHandlers(launcher, folder, needs),
});
