import type {
  CanvasSize,
  CaptureMode,
  OverlayLayoutItem,
  SceneElement,
  StudioOverlaysReply,
} from '../../../../../shared/records/studio.ts';
import {
  fitOverlays,
  mergeSavedScene,
  placeOverlays,
  rescaleScene,
  WINDOW_CANVAS,
} from '../../../../../shared/scenes/elements.ts';
import { createTranslator, getLocale } from '../../../i18n/index.ts';
import { getSurfaces } from '../surfaces.ts';
import type { Scene } from './scene.ts';

const GAME_CANVAS: CanvasSize = { width: 960, height: 1008 };

const arrangedOn = (saved: readonly OverlayLayoutItem[]): CanvasSize | null => {
  const { cw, ch } = saved.find((item) => item.cw && item.ch) ?? {};
  return cw && ch ? { width: cw, height: ch } : null;
};

async function readGameCanvas(gameId: string): Promise<CanvasSize> {
  const { width = 0, height = 0 } =
    (await window.api?.inGameOverlayStatus({ gameId }).catch(() => null))?.canvas ?? {};
  return width > 0 && height > 0 ? { width, height } : GAME_CANVAS;
}

/** The scene as it was left, on the canvas of today. */
export async function readScene(
  gameId: string,
  mode: CaptureMode,
  { overlays, saved }: StudioOverlaysReply,
): Promise<Pick<Scene, 'canvas' | 'elements'>> {
  const unnamed = createTranslator(getLocale())('studio.elements.unnamed');
  const placed = placeOverlays(gameId, overlays);
  const merge = (builtIn: readonly SceneElement[]) => mergeSavedScene(builtIn, saved, unnamed);
  const size = arrangedOn(saved ?? []);
  switch (mode) {
    case 'window':
      return { canvas: WINDOW_CANVAS, elements: merge(placed) };
    case 'game':
      return {
        canvas: size ?? (await readGameCanvas(gameId)),
        // Inside a game nothing shows that the streamer hasn't put there.
        elements: saved?.length ? merge(placed) : [],
      };
    case 'link': {
      const canvas = getSurfaces().linkSize;
      const elements = merge(fitOverlays(placed, canvas));
      return { canvas, elements: size ? rescaleScene(elements, size, canvas) : elements };
    }
  }
}
