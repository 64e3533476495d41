import type { Launcher } from '../launcher.ts';
import { createInstallHandlers, type InstallNeeds } from './install/installHandlers.ts';
import type { GamesFolder } from './install/gamesFolder.ts';
import { createLaunchHandlers, type LaunchNeeds } from './launch/launchHandlers.ts';

/** Games on this machine: installing them (install/), launching them (launch/), and showing them (process/). */
export const createGameHandlers = (
  launcher: Launcher,
  folder: GamesFolder,
  needs: LaunchNeeds & InstallNeeds,
) => ({
  ...createInstallHandlers(launcher, folder, needs),
  ...createLaunchHandlers(launcher, folder, needs),
});
