import { join } from 'node:path';
import type { App } from 'electron';

/**
 * The path of a file in the bundle. The bundle has one folder for each part: main process, bridge and pages.
 * This code runs in the main process's folder.
 */
const getBundledPath = (file: string) => join(import.meta.dirname, '..', file);

export const BRIDGE_FILE = getBundledPath('bridge/bridge.cjs');
export const LAUNCHER_PAGE_FILE = getBundledPath('renderer/index.html');

/** The folder `resources`, beside the bundle. It contains icons and the splash page. */
export const getResourcesFolder = (app: App) =>
  join(app.isPackaged ? process.resourcesPath : app.getAppPath(), 'resources');

export const getIconFile = (resourcesDir: string) =>
  join(resourcesDir, process.platform === 'win32' ? 'icon.ico' : 'icon.png');

/** The folder of the widget pages, with all files that they load. */
export const OVERLAYS_FOLDER = getBundledPath('renderer/overlays');
