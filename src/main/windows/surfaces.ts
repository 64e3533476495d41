import { BrowserWindow } from 'electron';
import type { EventChannel, Events } from '../../shared/channels.ts';
import { reportBug } from '../reportBug.ts';
import { tellPage } from './tellPage.ts';

/** The capture window, whether it lives in a child process or in the launcher. */
export interface CaptureHandle {
  isAlive(): boolean;
  send<C extends EventChannel>(channel: C, ...args: Events[C]): void;
  destroy(): void;
}

/** A place on the stream where widgets show: the capture window, or a link that streaming software opens. */
export interface OverlaySurface {
  /** Whether anybody may see a widget there now. */
  isActive(): boolean;
  /** Tells its widgets. A surface that is not for a channel leaves it out itself. */
  forward(channel: EventChannel, payload: unknown): void;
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

  /** Whoever opens a further place for widgets adds it here. */
  readonly overlays: Set<OverlaySurface>;
  /** Tells the widgets, wherever they show. */
  toOverlays<C extends EventChannel>(channel: C, ...args: Events[C]): void;
  isOverlayActive(): boolean;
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
    overlays: new Set<OverlaySurface>([
      {
        isActive: () => surfaces.capture?.isAlive() ?? false,
        forward: (channel, payload) => surfaces.toCapture('studio:forward', channel, payload),
      },
    ]),
    toOverlays(channel, ...[payload]) {
      for (const overlay of surfaces.overlays) {
        try {
          overlay.forward(channel, payload);
        } catch (error) {
          reportBug(error);
        }
      }
    },
    isOverlayActive: () => [...surfaces.overlays].some((overlay) => overlay.isActive()),
  };
  return surfaces;
}
