import { mkdirSync } from 'node:fs';
import type { App } from 'electron';

/**
 * The folder in which the launcher saves its files. In development, it is set by `--user-data-dir`, so that
 * the files of an installed launcher aren't changed.
 */
export function prepareUserDataFolder(app: App): string {
  const customFolder = app.commandLine.getSwitchValue('user-data-dir');
  if (customFolder) {
    // Create the folder first: Electron throws if it doesn't exist.
    mkdirSync(customFolder, { recursive: true });
    app.setPath('userData', customFolder);
  }
  return app.getPath('userData');
}
