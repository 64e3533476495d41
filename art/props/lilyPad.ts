/*
 * Turns a flat profile with a raised edge into a leaf, adds a vein and, on request, a ring of
 * petals.
 */
import { gloss } from '../studio/paint.ts';
import { ball, group, lathe, pill, type Placement } from '../studio/solids.ts';

/**
 * Seven steps of 0.9 radians make 6.3, almost exactly a full circle, and 51 degrees per petal
 * keeps its turn in step.
 */
export const lilyPad = (hasFlower = false, where: Placement = {}) =>
  group(
    [
      lathe(gloss('#4fc06a'), [
        [0, 0],
        [0.95, 0],
        [1.05, 0.1],
        [0.95, 0.14],
        [0, 0.08],
      ]),
      pill('#2f8a4a', 0.05, 0.9, { at: [0.45, 0.12, 0], turn: [0, 0, 90] }),
      ...(hasFlower
        ? [0, 1, 2, 3, 4, 5, 6].map((i) =>
            ball('#ff9ac0', [0.16, 0.4, 0.1], {
              at: [Math.cos(i * 0.9) * 0.28, 0.45, Math.sin(i * 0.9) * 0.28],
              turn: [Math.sin(i * 0.9) * 30, -i * 51, -Math.cos(i * 0.9) * 30],
            }),
          )
        : []),
    ],
    where,
  );
