import type { BrowserWindow } from 'electron';
import type { EventChannel, Events } from '../../shared/channels.ts';

/** The capture window, whether it lives in a child process or in the launcher. */
export interface CaptureHandle {
  isAlive(): boolean;
  send<C extends EventChannel>(channel: C, ...args: Events[C]): void;
  destroy(): void;
}

/** The launcher's windows, and the one way to tell them something. A window that has gone hears nothing. */
export interface Surfaces {
  main: BrowserWindow | null;
  studio: BrowserWindow | null;
  capture: CaptureHandle | null;
  toMain<C extends EventChannel>(channel: C, ...args: Events[C]): void;
  toStudio<C extends EventChannel>(channel: C, ...args: Events[C]): void;
  toCapture<C extends EventChannel>(channel: C, ...args: Events[C]): void;
  toEvery<C extends EventChannel>(channel: C, ...args: Events[C]): void;
}
