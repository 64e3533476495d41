import type { AssetLibraryEntry } from '../../../../../shared/records/studio.ts';
import { loadOverlayCatalogs } from '../../../data/overlayTexts.ts';
import { createOverlayTranslator } from '../../../data/overlayTranslator.ts';
import { getLocale } from '../../../i18n/index.ts';
import { getGameIdOfOpenScene } from '../studioNavigation.ts';
import { loadWidgetActions } from '../widgetActions.ts';
import { findFreePosition } from './findFreePosition.ts';
import { createElementId, createNewWidgetUrl, placeNewElement } from './newElement.ts';
import { commitScene, getScene } from './scene.ts';
import { selectElement } from './selection.ts';

/**
 * Adds a widget from the library on top of the scene, and fills it with the actions of the scene's game.
 * `center` is the position of the widget's center, in canvas pixels. Without it, the widget is placed where
 * it covers the least.
 */
export async function addWidgetToScene(entry: AssetLibraryEntry, center?: { x: number; y: number }) {
  const { gameId, mode } = getScene();
  const scopeGame = getGameIdOfOpenScene();
  const [actions] = await Promise.all([loadWidgetActions(scopeGame), loadOverlayCatalogs()]);
  const url = createNewWidgetUrl(entry, {
    gameId: scopeGame,
    actions,
    translateOverlayText: createOverlayTranslator(getLocale()),
  });
  const scene = getScene();
  // The streamer may have opened another scene in the meantime.
  if (scene.gameId !== gameId || scene.mode !== mode || !scene.isLoaded) return;
  const { width, height } = scene.canvas;
  const centeredElement = placeNewElement(entry, scene.canvas, center ?? { x: width / 2, y: height / 2 });
  const freePosition = center ? {} : findFreePosition(centeredElement, scene.canvas, scene.elements);
  const element = { id: createElementId(entry, scene.elements), url, ...centeredElement, ...freePosition };
  commitScene([...scene.elements, element]);
  selectElement(element.id);
}
