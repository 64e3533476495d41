import { EventEmitter } from 'node:events';
import { processState } from '../processState.ts';
import { windows } from '../window/windows.ts';
import { commandLine } from './commandLine.ts';
import { createCancellableEvent } from './events.ts';
import { AppFolders } from './AppFolders.ts';

/** Describes the app that runs in this process. `run.ts` fills it in. */
export interface AppIdentity {
  name: string;
  version: string;
  path: string;
  isPackaged: boolean;
}

/**
 * Electron's `app`: the app's life cycle from `ready` to the end of its process, its folders and its name.
 */
class ElectronAppReplacement extends EventEmitter {
  readonly commandLine = commandLine;
  identity: AppIdentity = { name: 'Zanderloop', version: '0.0.0', path: process.cwd(), isPackaged: false };
  #folders = new AppFolders(() => this.identity.name);
  #isReady = false;
  #resolveReady!: () => void;
  #readyPromise = new Promise<void>((resolve) => (this.#resolveReady = resolve));
  #isQuitting = false;
  #isExiting = false;
  #gpuFeatures: Record<string, string> = {};
  #opensAtLogin = false;

  constructor() {
    super();
    windows.onLastClosed = () => {
      if (this.#isExiting) return;
      if (this.#isQuitting) this.#finishQuitting();
      else if (this.listenerCount('window-all-closed') > 0) this.emit('window-all-closed');
      else this.quit();
    };
    windows.onCloseCancelled = () => {
      this.#isQuitting = false;
    };
  }

  get isPackaged(): boolean {
    return this.identity.isPackaged;
  }

  get name(): string {
    return this.identity.name;
  }

  set name(name: string) {
    this.identity.name = name;
  }

  getName(): string {
    return this.identity.name;
  }

  setName(name: string): void {
    this.identity.name = name;
  }

  getVersion(): string {
    return this.identity.version;
  }

  /** Always returns "": no other apps are installed on this simulated system. */
  getApplicationNameForProtocol(_url: string): string {
    return '';
  }

  getAppPath(): string {
    return this.identity.path;
  }

  getPath(name: string): string {
    return this.#folders.get(name);
  }

  setPath(name: string, path: string): void {
    this.#folders.set(name, path);
  }

  getLocale(): string {
    return Intl.DateTimeFormat().resolvedOptions().locale;
  }

  getSystemLocale(): string {
    return this.getLocale();
  }

  getPreferredSystemLanguages(): string[] {
    return [this.getLocale()];
  }

  isReady(): boolean {
    return this.#isReady;
  }

  whenReady(): Promise<void> {
    return this.#readyPromise;
  }

  /** `startElectronReplacement` calls this when windows can be opened. */
  setReady(): void {
    this.#isReady = true;
    processState.phase = 'ready';
    this.emit('ready', {}, {});
    this.#resolveReady();
  }

  quit(): void {
    if (this.#isQuitting || this.#isExiting) return;
    const event = createCancellableEvent({});
    this.emit('before-quit', event);
    if (event.defaultPrevented) return;
    this.#isQuitting = true;
    const openWindows = windows.getAll();
    if (openWindows.length === 0) this.#finishQuitting();
    for (const window of openWindows) {
      if (this.#isQuitting) window.close();
    }
  }

  /** Ends the process at once. Unlike with `quit`, no window can prevent this. */
  exit(code = 0): void {
    if (this.#isExiting) return;
    this.#isExiting = true;
    for (const window of windows.getAll()) window.destroy();
    this.#exitProcess(code);
  }

  setAppUserModelId(): void {}

  setLoginItemSettings({ openAtLogin = false }: { openAtLogin?: boolean }): void {
    this.#opensAtLogin = openAtLogin;
  }

  getLoginItemSettings(): { openAtLogin: boolean } {
    return { openAtLogin: this.#opensAtLogin };
  }

  getGPUFeatureStatus(): Record<string, string> {
    return { ...this.#gpuFeatures };
  }

  getGPUInfo(): Promise<unknown> {
    return processState.browser!.pipe.rootSession.send('SystemInfo.getInfo').then(({ gpu }) => gpu);
  }

  setGPUFeatures(features: Record<string, string>): void {
    this.#gpuFeatures = features;
    this.emit('gpu-info-update');
  }

  disableHardwareAcceleration(): void {
    commandLine.appendSwitch('disable-gpu');
  }

  disableDomainBlockingFor3DAPIs(): void {
    commandLine.appendSwitch('disable-domain-blocking-for-3d-apis');
  }

  focus(): void {
    windows.getAll()[0]?.focus();
  }

  requestSingleInstanceLock(): boolean {
    return true;
  }

  #finishQuitting(): void {
    const event = createCancellableEvent({});
    this.emit('will-quit', event);
    if (event.defaultPrevented) {
      this.#isQuitting = false;
      return;
    }
    this.#isExiting = true;
    this.#exitProcess(0);
  }

  #exitProcess(code: number): void {
    this.emit('quit', {}, code);
    processState.exitProcess(code);
  }
}

export const app = new ElectronAppReplacement();
