import type { CanvasSize, GameOverlay, OverlayLayoutItem, SceneElement } from '../records/studio.ts';
import { mergeSavedUrl, setUrlParams, urlParam } from './widgetUrl.ts';

/**
 * Changes the settings of an element. Some boards consist of two elements, for instance one for each team.
 * These have the same `pair` parameter, and must look the same. So the other element gets the new settings,
 * too, except for `only`, which says what each half shows.
 */
export function setElementParams(
  elements: readonly SceneElement[],
  changedIndex: number,
  newParams: Readonly<Record<string, string | null>>,
): readonly SceneElement[] {
  const changedElement = elements[changedIndex];
  if (!changedElement) return elements;
  const pairId = urlParam(changedElement.url, 'pair');
  const { only: _shownHalf, pair: _pairId, ...sharedParams } = newParams;
  const isOtherHalfOfPair = ({ url }: SceneElement) =>
    pairId !== null &&
    pairId !== '' &&
    Object.keys(sharedParams).length > 0 &&
    urlParam(url, 'pair') === pairId;
  return elements.map((element) => {
    if (element === changedElement) return { ...element, url: setUrlParams(element.url, newParams) };
    return isOtherHalfOfPair(element)
      ? { ...element, url: setUrlParams(element.url, sharedParams) }
      : element;
  });
}

/** Returns the name of a board without its team: "Gifts" for "Gifts · GOOD". */
export const baseElementName = (nameWithTeam: string): string => nameWithTeam.replace(/ · .*$/s, '');

/**
 * Returns the height at which a box of this width has the shape for which its widget was designed. Returns
 * `height` itself if the shape is already right.
 */
export function fitNativeHeight(
  width: number,
  height: number,
  nativeWidth: number,
  nativeHeight: number,
): number {
  if (!(width > 0 && height > 0 && nativeWidth > 0 && nativeHeight > 0)) return height;
  const aspectRatio = nativeWidth / nativeHeight;
  return Math.abs(width / height - aspectRatio) < 0.01 ? height : Math.round(width / aspectRatio);
}

/** Converts a scene to the form in which it is sent to the main process and saved. */
export const normaliseLayout = (elements: readonly SceneElement[]) =>
  elements.map(({ id, name, url, x, y, width, height, nativeWidth, nativeHeight, enabled }) => ({
    id,
    name,
    url,
    x: Math.round(x),
    y: Math.round(y),
    width: Math.round(width),
    height: Math.round(height),
    nativeWidth,
    nativeHeight,
    enabled: enabled !== false,
  }));

/** The canvas of the capture window. Games define the positions of their own overlays on it. */
export const CAPTURE_WINDOW_CANVAS: Readonly<CanvasSize> = { width: 1080, height: 1920 };

/** Some overlays of games are enlarged and centered at first. By game id and overlay id. */
const INITIAL_POSITIONS = new Map([
  ['pixie-climb:light', { scale: 1.6, y: 150 }],
  ['chalk-chaos:meter', { scale: 1.5, y: 1120 }],
  ['chalk-chaos:office', { scale: 1.2, y: 1370 }],
]);

/** Returns a game's own overlays as elements, at their initial positions. */
export const createInitialElements = (gameId: string, gameOverlays: readonly GameOverlay[]): SceneElement[] =>
  gameOverlays.map((overlay, index) => {
    const { scale = 1, y } = INITIAL_POSITIONS.get(`${gameId}:${overlay.id}`) ?? {};
    const width = Math.round(overlay.width * scale);
    return {
      ...overlay,
      x: overlay.x ?? (y === undefined ? 50 : Math.round((CAPTURE_WINDOW_CANVAS.width - width) / 2)),
      y: overlay.y ?? y ?? 50 + index * (overlay.height + 50),
      width,
      height: Math.round(overlay.height * scale),
      nativeWidth: overlay.width,
      nativeHeight: overlay.height,
      enabled: overlay.enabled !== false,
    };
  });

/** Uses the same factor for both sides, so that the box keeps its shape. No side gets smaller than 1 px. */
const scaleBox = ({ width, height }: CanvasSize, factor: number): CanvasSize => ({
  width: Math.max(1, Math.round(width * factor)),
  height: Math.max(1, Math.round(height * factor)),
});

/** Converts a scene to a canvas of another size. Elements keep their relative positions and their shapes. */
export function rescaleScene(
  elements: readonly SceneElement[],
  oldCanvas: Readonly<CanvasSize>,
  newCanvas: Readonly<CanvasSize>,
): readonly SceneElement[] {
  const [xFactor, yFactor] = [newCanvas.width / oldCanvas.width, newCanvas.height / oldCanvas.height];
  if (xFactor === 1 && yFactor === 1) return elements;
  return elements.map((element) => ({
    ...element,
    x: Math.round(element.x * xFactor),
    y: Math.round(element.y * yFactor),
    ...scaleBox(element, xFactor),
  }));
}

/**
 * Converts a game's own overlays from the canvas of the capture window to another canvas. Overlays that would
 * lie partly outside the new canvas are moved into it.
 */
export const fitElementsToCanvas = (
  elements: readonly SceneElement[],
  canvas: Readonly<CanvasSize>,
): SceneElement[] =>
  rescaleScene(elements, CAPTURE_WINDOW_CANVAS, canvas).map((element) => ({
    ...element,
    x: Math.max(0, Math.min(element.x, canvas.width - element.width)),
    y: Math.max(0, Math.min(element.y, canvas.height - element.height)),
  }));

/**
 * Returns the scene that the streamer has saved. For a game's own overlays, only positions and settings are
 * taken from the saved scene, because their pages may have changed with a new version of the game. An overlay
 * that isn't in the saved scene was removed by the streamer. If nothing was saved, returns the game's own
 * overlays.
 */
export function restoreSavedScene(
  gameElements: readonly SceneElement[],
  savedItems: readonly OverlayLayoutItem[] | null,
  fallbackName: string,
): readonly SceneElement[] {
  if (!savedItems) return gameElements;
  return savedItems.flatMap((item) => {
    const { id, x, y, width, height, enabled } = item;
    const gameElement = gameElements.find((element) => element.id === id);
    if (gameElement) {
      const { nativeWidth = 0, nativeHeight = 0 } = gameElement;
      return [
        {
          ...gameElement,
          x,
          y,
          width,
          height: fitNativeHeight(width, height, nativeWidth, nativeHeight),
          url: mergeSavedUrl(gameElement.url, item.url),
          enabled,
        },
      ];
    }
    // The item belongs to an overlay that the game no longer has.
    if (item.url === undefined) return [];
    return [
      {
        id,
        name: item.name ?? fallbackName,
        url: item.url,
        x,
        y,
        width,
        height,
        nativeWidth: item.nativeWidth ?? width,
        nativeHeight: item.nativeHeight ?? height,
        enabled,
      },
    ];
  });
}
