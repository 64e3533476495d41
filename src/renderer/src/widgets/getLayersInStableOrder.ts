import type { SceneElement } from '../../../shared/records/studio.ts';

/** One element of a scene and where it lies: 1 is the lowest. */
export interface Layer {
  element: SceneElement;
  address: string;
  key: string;
  layer: number;
}

/**
 * A frame that moves within the document loads anew, and its counters with it. So the frames lie in an order that never
 * changes, also when an address does, and what covers what is told by their `z-index`.
 */
export const stillLayers = (
  scene: readonly SceneElement[],
  addressOf: (element: SceneElement) => string,
): Layer[] =>
  scene
    .map((element, index) => {
      const address = addressOf(element);
      return { element, address, key: `${element.id}\n${address}`, layer: index + 1 };
    })
    .toSorted((a, b) => (a.key < b.key ? -1 : 1));
