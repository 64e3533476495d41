import { homedir, tmpdir } from 'node:os';
import { dirname, join } from 'node:path';

const getAppDataFolder = (): string => {
  if (process.platform === 'win32') return process.env['APPDATA'] ?? join(homedir(), 'AppData', 'Roaming');
  if (process.platform === 'darwin') return join(homedir(), 'Library', 'Application Support');
  return process.env['XDG_CONFIG_HOME'] || join(homedir(), '.config');
};

/**
 * The folders that `app.getPath` returns by name, e.g. "userData". The app can replace them with
 * `app.setPath`.
 */
export class AppFolders {
  #getAppName: () => string;
  #customFolders = new Map<string, string>();

  constructor(getAppName: () => string) {
    this.#getAppName = getAppName;
  }

  get(name: string): string {
    const customFolder = this.#customFolders.get(name);
    if (customFolder !== undefined) return customFolder;
    switch (name) {
      case 'home':
        return homedir();
      case 'appData':
        return getAppDataFolder();
      case 'userData':
        return join(this.get('appData'), this.#getAppName());
      case 'sessionData':
        return this.get('userData');
      case 'logs':
        return join(this.get('userData'), 'logs');
      case 'crashDumps':
        return join(this.get('userData'), 'Crashpad');
      case 'temp':
        return tmpdir();
      case 'exe':
      case 'module':
        return process.execPath;
      case 'assets':
        return dirname(process.execPath);
      case 'desktop':
      case 'documents':
      case 'downloads':
      case 'music':
      case 'pictures':
      case 'videos':
        return join(homedir(), name[0]!.toUpperCase() + name.slice(1));
      default:
        throw new Error(`Failed to get '${name}' path`);
    }
  }

  set(name: string, path: string): void {
    this.#customFolders.set(name, path);
  }
}
