/*
 * Mirrors a tank, a nozzle and a flame at x -0.68 and 0.68, then joins the two sides with a pair
 * of straps and a buckle.
 */
import type { Group } from 'three';
import { type Colour, darker, gloss, metal } from '../studio/paint.ts';
import { box, group, pill, post, type Placement } from '../studio/solids.ts';
import { flame } from './things.ts';

/** A jetpack: two tanks with flames below them, about three units high around the origin. */
export function jetpack(
  colour = '#ff3b4a',
  strapColour: Colour = darker(colour, 0.35),
  where: Placement = {},
): Group {
  // The straps are 1.32 deep against a tank diameter of 1.24, so they show in front and behind.
  // Each flame is turned upside down.
  return group(
    [
      ...[-0.68, 0.68].flatMap((x) => [
        pill(gloss(colour), 0.62, 2.3, { at: [x, 0.35, 0] }),
        post(metal('#c9d0e0'), 0.5, 0.3, 0.4, { at: [x, -1.12, 0], edgeRadius: 0.1 }),
        flame({ at: [x, -1, 0], size: [1.1, 1.35, 1], turn: [0, 0, 180] }),
      ]),
      ...[0.85, -0.15].map((y) => box(strapColour, 2.1, 0.34, 1.32, { at: [0, y, 0], edgeRadius: 0.14 })),
      box(gloss('#ffd23f'), 0.5, 0.56, 0.3, { at: [0, 0.35, 0.62], edgeRadius: 0.12 }),
    ],
    where,
  );
}
