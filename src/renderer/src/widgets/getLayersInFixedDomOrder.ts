import type { SceneElement } from '../../../shared/records/studio.ts';

/** A scene's element with its position in the stack. 1 is the lowest. */
export interface SceneLayer {
  element: SceneElement;
  url: string;
  key: string;
  zIndex: number;
}

/**
 * Returns the elements of a scene in the order in which their iframes must lie in the document. That order
 * never changes, because the browser reloads an iframe that is moved, and its widget would lose its counters.
 * Set `zIndex` instead.
 */
export const getLayersInFixedDomOrder = (
  scene: readonly SceneElement[],
  getUrl: (element: SceneElement) => string,
): SceneLayer[] =>
  scene
    .map((element, index) => {
      const url = getUrl(element);
      return { element, url, key: `${element.id}\n${url}`, zIndex: index + 1 };
    })
    .toSorted((a, b) => (a.key < b.key ? -1 : 1));
