import { EventEmitter } from 'node:events';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** First cut: loadable by unit tests, nothing is drawn yet. */

class App extends EventEmitter {
  isPackaged = false;
  commandLine = { appendSwitch() {}, hasSwitch: () => false, getSwitchValue: () => '' };
  #paths = new Map<string, string>();
  getPath(name: string) {
    return this.#paths.get(name) ?? join(tmpdir(), 'zanderloop-unit', name);
  }
  setPath(name: string, path: string) {
    this.#paths.set(name, path);
  }
  getAppPath = () => process.cwd();
  getName = () => 'Zanderloop';
  getVersion = () => '0.1.0';
  getLocale = () => 'en-US';
  isReady = () => false;
  whenReady = () => new Promise<void>(() => {});
  quit() {}
  exit() {}
  setAppUserModelId() {}
}

class IpcMain extends EventEmitter {
  handle() {}
  handleOnce() {}
  removeHandler() {}
}

export const app = new App();
export const ipcMain = new IpcMain();
export const ipcRenderer = new EventEmitter();
export const contextBridge = { exposeInMainWorld() {} };
export class BrowserWindow extends EventEmitter {
  static getAllWindows = () => [];
  static fromWebContents = () => null;
  static getFocusedWindow = () => null;
}
export class WebContentsView {}
export const webContents = { getAllWebContents: () => [], fromId: () => undefined };
export const session = {};
export const protocol = { registerSchemesAsPrivileged() {}, handle() {} };
export const screen = new EventEmitter();
export const shell = {};
export const dialog = {};
export class Notification extends EventEmitter {
  static isSupported = () => false;
}
export class Menu {
  static setApplicationMenu() {}
}
export const nativeImage = {};
export const safeStorage = { isEncryptionAvailable: () => false };
export const clipboard = {};
export const net = { fetch: globalThis.fetch };
export const powerSaveBlocker = {};
