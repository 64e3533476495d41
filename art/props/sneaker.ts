/*
 * Builds a sneaker from a white sole, a coloured toe and heel, a white toe cap and collar, and
 * three laces.
 */
import type { Group } from 'three';
import { type Colour, gloss, matte } from '../studio/paint.ts';
import { ball, box, group, pill, post, type Placement } from '../studio/solids.ts';

/** A sneaker with its toe to +x, about two and a half units long around the origin. */
export function sneaker(colour: Colour = '#ff3b4a', where: Placement = {}): Group {
  // The sole reaches down to y -0.83, so raise the shoe by that much to stand it on the ground.
  // Each lace lies 0.3 further forward and 0.17 lower than the last, following the slope of the
  // toe.
  return group(
    [
      box('#ffffff', 2.7, 0.42, 1.15, { at: [0, -0.62, 0], edgeRadius: 0.2 }),
      ball(gloss(colour), [0.95, 0.55, 0.54], { at: [0.35, -0.25, 0] }),
      post(gloss(colour), 0.62, 0.55, 1.2, {
        at: [-0.6, -0.5, 0],
        edgeRadius: 0.14,
        size: [1, 1, 0.85],
      }),
      ball('#ffffff', [0.42, 0.36, 0.5], { at: [1.05, -0.38, 0] }),
      post(matte('#ffffff'), 0.5, 0.5, 0.34, {
        at: [-0.6, 0.55, 0],
        edgeRadius: 0.12,
        size: [1, 1, 0.85],
      }),
      ...[0, 1, 2].map((i) =>
        pill('#ffffff', 0.09, 0.62, { at: [-0.05 + i * 0.3, 0.3 - i * 0.17, 0.36], turn: [70, 0, 62] }),
      ),
    ],
    where,
  );
}
