/*
 * Lays a glove, a rocket body and two flames along the x axis. Solids that are modelled upright
 * are turned about z: -90 degrees points the body towards +x, and 90 degrees lets the flames trail
 * towards -x.
 */
import type { Group } from 'three';
import { glow, gloss, metal } from '../studio/paint.ts';
import { ball, group, lathe, pill, post, ring, type Placement } from '../studio/solids.ts';

/** A white fist on a red rocket, flying towards +x. */
export function rocketFist(where: Placement = {}): Group {
  const glove = gloss('#ffffff');
  // The body runs from x -1.35 to 0.15, where the glove covers its front end. The flames start at
  // its tail, and the larger one reaches x -2.8.
  return group(
    [
      ball(glove, [0.72, 0.68, 0.62], { at: [0.75, 0, 0] }),
      ...[0, 1, 2, 3].map((i) =>
        pill(glove, 0.2, 0.52, { at: [1.22, 0.4 - i * 0.27, 0.1], turn: [90, 0, 0] }),
      ),
      pill(glove, 0.19, 0.75, { at: [0.85, 0.22, 0.6], turn: [0, 0, 70] }),
      post(gloss('#ff2f3f'), 0.5, 0.52, 1.5, { at: [-1.35, 0, 0], turn: [0, 0, -90] }),
      ...[-0.95, -0.2].map((x) => ring(metal('#aeb6c8'), 0.53, 0.08, { at: [x, 0, 0], turn: [0, 90, 0] })),
      lathe(
        glow('#ff8a1f', 1),
        [
          [0, 0],
          [0.34, 0.1],
          [0.4, 0.4],
          [0.16, 1.1],
          [0, 1.5],
        ],
        { at: [-1.3, 0, 0], turn: [0, 0, 90] },
      ),
      lathe(
        glow('#ffe27a', 1.2),
        [
          [0, 0],
          [0.2, 0.1],
          [0.22, 0.3],
          [0, 0.95],
        ],
        { at: [-1.35, 0, 0.25], turn: [0, 0, 90] },
      ),
    ],
    where,
  );
}
