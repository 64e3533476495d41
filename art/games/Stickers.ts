import type { Object3D } from 'three';

/**
 * A game's stickers by file name. Each function draws a toy of 2 to 4 units around the origin, which is
 * photographed from the front.
 */
export type Stickers = Readonly<Record<string, () => Object3D>>;
