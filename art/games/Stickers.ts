import type { Object3D } from 'three';

/** A game's stickers by file name: toys about 2 to 4 units large round their own middle, seen from the front. */
export type Stickers = Readonly<Record<string, () => Object3D>>;
