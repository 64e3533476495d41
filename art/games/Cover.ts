import type { Shot, View } from '../studio/shot.ts';

/** The two pictures of a game. Where a shot names no sky, it gets the one of the game's sheet. */
export interface Cover {
  landscape: () => Shot;
  portrait: () => Shot;
}

/** Shows 12 by 7 units round the middle of the scene: a figure of size 1.35 fills two thirds of the height. */
export const WIDE: View = { from: [0, 2.6, 15], at: [0, 2.4, 0], lens: 26 };
/** Shows 7 by 9 units. */
export const TALL: View = { from: [0, 3.6, 17], at: [0, 3.2, 0], lens: 30 };
