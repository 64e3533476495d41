import type {
  CanvasSize,
  CaptureMode,
  OverlayLayoutItem,
  SceneElement,
  StudioOverlaysReply,
} from '../../../../../shared/records/studio.ts';
import {
  fitElementsToCanvas,
  restoreSavedScene,
  createInitialElements,
  rescaleScene,
  CAPTURE_WINDOW_CANVAS,
} from '../../../../../shared/scenes/elements.ts';
import { createTranslator, getLocale } from '../../../i18n/index.ts';
import { getSceneOutputState } from '../sceneOutput.ts';
import type { Scene } from './scene.ts';

/** The canvas for the in-game overlay if the main process doesn't know the size of the game's window. */
const DEFAULT_GAME_CANVAS: CanvasSize = { width: 960, height: 1008 };

/** The size of the canvas for which the scene was saved. Null if it wasn't saved with the scene. */
const getSavedCanvas = (saved: readonly OverlayLayoutItem[]): CanvasSize | null => {
  const { cw, ch } = saved.find((item) => item.cw && item.ch) ?? {};
  return cw && ch ? { width: cw, height: ch } : null;
};

async function loadGameCanvas(gameId: string): Promise<CanvasSize> {
  const { width = 0, height = 0 } =
    (await window.api?.inGameOverlayStatus({ gameId }).catch(() => null))?.canvas ?? {};
  return width > 0 && height > 0 ? { width, height } : DEFAULT_GAME_CANVAS;
}

/**
 * Combines the saved scene with the overlays that the game itself brings along. For the hosted link, the
 * scene is rescaled if the link's size has changed since the scene was saved.
 */
export async function buildScene(
  gameId: string,
  mode: CaptureMode,
  { overlays, saved }: StudioOverlaysReply,
): Promise<Pick<Scene, 'canvas' | 'elements'>> {
  const unnamedLabel = createTranslator(getLocale())('studio.elements.unnamed');
  const initialElements = createInitialElements(gameId, overlays);
  const restoreScene = (elements: readonly SceneElement[]) =>
    restoreSavedScene(elements, saved, unnamedLabel);
  const savedCanvas = getSavedCanvas(saved ?? []);
  switch (mode) {
    case 'window':
      return { canvas: CAPTURE_WINDOW_CANVAS, elements: restoreScene(initialElements) };
    case 'game':
      return {
        canvas: savedCanvas ?? (await loadGameCanvas(gameId)),
        // Without a saved scene, the in-game overlay is empty: the game's own overlays aren't shown in the
        // game.
        elements: saved?.length ? restoreScene(initialElements) : [],
      };
    case 'link': {
      const canvas = getSceneOutputState().linkSize;
      const elements = restoreScene(fitElementsToCanvas(initialElements, canvas));
      return { canvas, elements: savedCanvas ? rescaleScene(elements, savedCanvas, canvas) : elements };
    }
  }
}
