import type { GameOverlay, OverlayLayoutItem, SceneElement } from '../records/studio.ts';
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

/** A game's own overlays where they stand until the streamer moves them. */
export const placeOverlays = (overlays: readonly GameOverlay[]): SceneElement[] =>
  overlays.map((overlay, index) => ({
    ...overlay,
    x: overlay.x ?? 50,
    y: overlay.y ?? 50 + index * (overlay.height + 50),
    nativeWidth: overlay.width,
    nativeHeight: overlay.height,
    enabled: overlay.enabled !== false,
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
  if (!saved || saved.length === 0) return placed;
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
