import type { CanvasSize, GameOverlay, OverlayLayoutItem, SceneElement } from '../records/studio.ts';
import { mergeSavedUrl, setUrlParams, urlParam } from './widgetAddress.ts';

/** Changes an element's settings, and with them those of the other half of its board; `only` and `pair` are its own. */
export function setElementParams(
  elements: readonly SceneElement[],
  index: number,
  params: Readonly<Record<string, string | null>>,
): readonly SceneElement[] {
  const changed = elements[index];
  if (!changed) return elements;
  const pair = urlParam(changed.url, 'pair');
  const { only: _only, pair: _pair, ...shared } = params;
  const isSibling = ({ url }: SceneElement) =>
    pair !== null && pair !== '' && Object.keys(shared).length > 0 && urlParam(url, 'pair') === pair;
  return elements.map((element) => {
    if (element === changed) return { ...element, url: setUrlParams(element.url, params) };
    return isSibling(element) ? { ...element, url: setUrlParams(element.url, shared) } : element;
  });
}

/** The name of a board without that of its team: "Gifts · GOOD" is one half of "Gifts". */
export const baseElementName = (name: string): string => name.replace(/ · .*$/s, '');

/** The height of a box that keeps the shape of its page; the width decides. */
export function fitNativeHeight(
  width: number,
  height: number,
  nativeWidth: number,
  nativeHeight: number,
): number {
  if (!(width > 0 && height > 0 && nativeWidth > 0 && nativeHeight > 0)) return height;
  const shape = nativeWidth / nativeHeight;
  return Math.abs(width / height - shape) < 0.01 ? height : Math.round(width / shape);
}

/** As the main process takes a scene. */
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

/** The capture window's, on which a game's own overlays have their places. */
export const WINDOW_CANVAS: Readonly<CanvasSize> = { width: 1080, height: 1920 };

/** Pages of game packages that are larger on the stream than they were made, in the middle of its width. */
const FIRST_PLACES = new Map([
  ['pixie-climb:light', { scale: 1.6, y: 150 }],
  ['chalk-chaos:meter', { scale: 1.5, y: 1120 }],
  ['chalk-chaos:office', { scale: 1.2, y: 1370 }],
]);

/** A game's own overlays where they stand until the streamer moves them. */
export const placeOverlays = (gameId: string, overlays: readonly GameOverlay[]): SceneElement[] =>
  overlays.map((overlay, index) => {
    const { scale = 1, y } = FIRST_PLACES.get(`${gameId}:${overlay.id}`) ?? {};
    const width = Math.round(overlay.width * scale);
    return {
      ...overlay,
      x: overlay.x ?? (y === undefined ? 50 : Math.round((WINDOW_CANVAS.width - width) / 2)),
      y: overlay.y ?? y ?? 50 + index * (overlay.height + 50),
      width,
      height: Math.round(overlay.height * scale),
      nativeWidth: overlay.width,
      nativeHeight: overlay.height,
      enabled: overlay.enabled !== false,
    };
  });

/** Every box keeps its shape, however small: its width follows the canvas, its height follows its width. */
const scaleBox = ({ width, height }: CanvasSize, factor: number): CanvasSize => ({
  width: Math.max(1, Math.round(width * factor)),
  height: Math.max(1, Math.round(height * factor)),
});

/** A scene of one canvas on another: each element where it was, in proportion. */
export function rescaleScene(
  elements: readonly SceneElement[],
  from: Readonly<CanvasSize>,
  to: Readonly<CanvasSize>,
): readonly SceneElement[] {
  const [fx, fy] = [to.width / from.width, to.height / from.height];
  if (fx === 1 && fy === 1) return elements;
  return elements.map((element) => ({
    ...element,
    x: Math.round(element.x * fx),
    y: Math.round(element.y * fy),
    ...scaleBox(element, fx),
  }));
}

/** A game's own overlays on a canvas of another shape, none of them partly outside it. */
export const fitOverlays = (placed: readonly SceneElement[], canvas: Readonly<CanvasSize>): SceneElement[] =>
  rescaleScene(placed, WINDOW_CANVAS, canvas).map((element) => ({
    ...element,
    x: Math.max(0, Math.min(element.x, canvas.width - element.width)),
    y: Math.max(0, Math.min(element.y, canvas.height - element.height)),
  }));

/**
 * The scene as the streamer has left it. A game's own overlay is found again by its id, because its page may lie
 * elsewhere by now; one that the saved scene doesn't name was taken out.
 */
export function mergeSavedScene(
  placed: readonly SceneElement[],
  saved: readonly OverlayLayoutItem[] | null,
  unnamed: string,
): readonly SceneElement[] {
  if (!saved) return placed;
  return saved.flatMap((item) => {
    const { id, x, y, width, height, enabled } = item;
    const builtIn = placed.find((element) => element.id === id);
    if (builtIn) {
      const { nativeWidth = 0, nativeHeight = 0 } = builtIn;
      return [
        {
          ...builtIn,
          x,
          y,
          width,
          height: fitNativeHeight(width, height, nativeWidth, nativeHeight),
          url: mergeSavedUrl(builtIn.url, item.url),
          enabled,
        },
      ];
    }
    if (item.url === undefined) return [];
    return [
      {
        id,
        name: item.name ?? unnamed,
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
