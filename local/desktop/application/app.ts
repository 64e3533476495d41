import { EventEmitter } from 'node:events';
import { desktop } from '../desktop.ts';
import { windows } from '../window/windows.ts';
import { commandLine } from './commandLine.ts';
import { cancellable } from './events.ts';
import { Folders } from './folders.ts';

/** What the runner knows about the app that it runs. */
export interface AppIdentity {
  name: string;
  version: string;
  path: string;
  isPackaged: boolean;
}

/** The app's life, from `ready` to the exit of its process. */
class App extends EventEmitter {
  readonly commandLine = commandLine;
  identity: AppIdentity = { name: 'Zanderloop', version: '0.0.0', path: process.cwd(), isPackaged: false };
  #folders = new Folders(() => this.identity.name);
  #ready = false;
  #announceReady!: () => void;
  #whenReady = new Promise<void>((resolve) => (this.#announceReady = resolve));
  #quitting = false;
  #exiting = false;
  #gpu: Record<string, string> = {};
  #openAtLogin = false;

  constructor() {
    super();
    windows.onLastClosed = () => {
      if (this.#exiting) return;
      if (this.#quitting) this.#leave();
      else if (this.listenerCount('window-all-closed') > 0) this.emit('window-all-closed');
      else this.quit();
    };
    windows.refusedToClose = () => {
      this.#quitting = false;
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

  /** No other apps are installed here. */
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
    return this.#ready;
  }

  whenReady(): Promise<void> {
    return this.#whenReady;
  }

  /** Called by the runner once windows can be opened. */
  becomeReady(): void {
    this.#ready = true;
    desktop.phase = 'ready';
    this.emit('ready', {}, {});
    this.#announceReady();
  }

  quit(): void {
    if (this.#quitting || this.#exiting) return;
    const event = cancellable({});
    this.emit('before-quit', event);
    if (event.defaultPrevented) return;
    this.#quitting = true;
    const open = windows.all();
    if (open.length === 0) this.#leave();
    for (const window of open) {
      if (this.#quitting) window.close();
    }
  }

  /** Leaves without asking anyone. */
  exit(code = 0): void {
    if (this.#exiting) return;
    this.#exiting = true;
    for (const window of windows.all()) window.destroy();
    this.#end(code);
  }

  setAppUserModelId(): void {}

  setLoginItemSettings({ openAtLogin = false }: { openAtLogin?: boolean }): void {
    this.#openAtLogin = openAtLogin;
  }

  getLoginItemSettings(): { openAtLogin: boolean } {
    return { openAtLogin: this.#openAtLogin };
  }

  getGPUFeatureStatus(): Record<string, string> {
    return { ...this.#gpu };
  }

  getGPUInfo(): Promise<unknown> {
    return desktop.browser!.pipe.root.send('SystemInfo.getInfo').then(({ gpu }) => gpu);
  }

  learnGPU(features: Record<string, string>): void {
    this.#gpu = features;
    this.emit('gpu-info-update');
  }

  disableHardwareAcceleration(): void {
    commandLine.appendSwitch('disable-gpu');
  }

  disableDomainBlockingFor3DAPIs(): void {
    commandLine.appendSwitch('disable-domain-blocking-for-3d-apis');
  }

  focus(): void {
    windows.all()[0]?.focus();
  }

  requestSingleInstanceLock(): boolean {
    return true;
  }

  #leave(): void {
    const event = cancellable({});
    this.emit('will-quit', event);
    if (event.defaultPrevented) {
      this.#quitting = false;
      return;
    }
    this.#exiting = true;
    this.#end(0);
  }

  #end(code: number): void {
    this.emit('quit', {}, code);
    desktop.leave(code);
  }
}

export const app = new App();
