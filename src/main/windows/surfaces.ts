import { BrowserWindow } from 'electron';
import { type EventChannel, type Events, stickyChannels } from '../../shared/channels.ts';
import type { CaptureMode, SceneCanvas, SceneElement } from '../../shared/records/studio.ts';
import type { Sender } from '../hub/handlers.ts';
import { reportBug } from '../reportBug.ts';
import { tellPage } from './tellPage.ts';

/** The capture window, whether it lives in a child process or in the launcher. */
export interface CaptureHandle {
  isAlive(): boolean;
  /** Whether its page has sent this. */
  isSender(sender: Sender): boolean;
  send<C extends EventChannel>(channel: C, ...args: Events[C]): void;
  /** Brings it on the screen. */
  reposition(): void;
  /** Moves it off the screen. */
  tuck(): void;
  destroy(): void;
}

/** What is left out stays as the surface has it. */
export interface LiveScene {
  /** Whose it is, where anybody has said so. */
  gameId?: string;
  elements?: readonly SceneElement[];
  canvas?: SceneCanvas;
}

/**
 * A place on the stream where widgets show: the capture window, or a link that streaming software opens. It is there
 * for as long as the launcher, also while it is closed.
 */
export interface OverlaySurface {
  /** The scenes that are for it. */
  readonly mode: CaptureMode;
  /** How its pages reach the streamer's own sound files: on the disk, from the link server, or not at all. */
  readonly soundFiles: 'file' | 'http' | null;
  /** Whether anybody may see a widget there now. */
  isActive(): boolean;
  setScene(scene: LiveScene): void;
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

  /** Whoever builds a further place for widgets adds it here. */
  readonly overlays: Set<OverlaySurface>;
  /** Tells the widgets, wherever they show. */
  toOverlays<C extends EventChannel>(channel: C, ...args: Events[C]): void;
  /** The same where surfaces must be told apart, as with sounds, which lie elsewhere for each. */
  toEachOverlay<C extends EventChannel>(
    channel: C,
    payloadFor: (overlay: OverlaySurface) => Events[C][0],
  ): void;
  /**
   * For a surface that has just opened, or opened again: the overlay volume, the gifts' pictures and the sound rules,
   * as they are now.
   */
  catchUp(overlay: OverlaySurface): void;
  setScene(mode: CaptureMode, scene: LiveScene): void;
  /** Whose scene was handed over last for this kind of place. */
  sceneGame(mode: CaptureMode): string | null;
  isOverlayActive(): boolean;
}

const tell = (window: BrowserWindow | null, channel: EventChannel, args: unknown[]) => {
  if (window && !window.isDestroyed()) tellPage(window.webContents, channel, args);
};

export function createSurfaces(): Surfaces {
  /** What was last told on the sticky channels, ready for whoever comes later. */
  const lastTold = new Map<EventChannel, (overlay: OverlaySurface) => unknown>([
    ['audio:sfxVolume', () => 1],
  ]);
  const sceneGames = new Map<CaptureMode, string>();
  const isSticky = (channel: EventChannel) => (stickyChannels as readonly EventChannel[]).includes(channel);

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
    overlays: new Set<OverlaySurface>(),
    toOverlays: (channel, ...[payload]) => surfaces.toEachOverlay(channel, () => payload),
    toEachOverlay(channel, payloadFor) {
      if (isSticky(channel)) lastTold.set(channel, payloadFor);
      for (const overlay of surfaces.overlays) reporting(() => overlay.forward(channel, payloadFor(overlay)));
    },
    catchUp(overlay) {
      for (const [channel, payloadFor] of lastTold) {
        reporting(() => overlay.forward(channel, payloadFor(overlay)));
      }
    },
    sceneGame: (mode) => sceneGames.get(mode) ?? null,
    setScene(mode, scene) {
      if (scene.gameId !== undefined) sceneGames.set(mode, scene.gameId);
      for (const overlay of surfaces.overlays) {
        if (overlay.mode === mode) reporting(() => overlay.setScene(scene));
      }
    },
    isOverlayActive: () => [...surfaces.overlays].some((overlay) => overlay.isActive()),
  };
  return surfaces;
}

/** One surface with a bug takes nothing from the others. */
function reporting(run: () => void): void {
  try {
    run();
  } catch (error) {
    reportBug(error);
  }
}
