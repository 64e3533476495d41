import { BrowserWindow } from 'electron';
import type { EventChannel, Events } from '../../shared/channels.ts';
import { tellPage } from './tellPage.ts';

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

const tell = (window: BrowserWindow | null, channel: EventChannel, args: unknown[]) => {
  if (window && !window.isDestroyed()) tellPage(window.webContents, channel, args);
};

export function createSurfaces(): Surfaces {
  const surfaces: Surfaces = {
    main: null,
    studio: null,
    capture: null,
    toMain: (channel, ...args) => tell(surfaces.main, channel, args),
    toStudio: (channel, ...args) => tell(surfaces.studio, channel, args),
    toCapture(channel, ...args) {
      if (surfaces.capture?.isAlive()) surfaces.capture.send(channel, ...args);
    },
    toEvery(channel, ...args) {
      for (const window of BrowserWindow.getAllWindows()) tell(window, channel, args);
    },
  };
  return surfaces;
}
