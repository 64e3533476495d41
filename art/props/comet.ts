/*
 * Builds a rock with a face and seven surface lumps, and trails two glowing flames behind it, a
 * short yellow one in front of a long orange one.
 */
import { createRandom } from '../studio/random.ts';
import { face } from '../studio/face.ts';
import { glow, matte } from '../studio/paint.ts';
import { ball, group, lathe, type Placement } from '../studio/solids.ts';

/** A rock on fire, its head to +x and its tail behind. */
export const comet = (where: Placement = {}) => {
  // Arguments are evaluated in order, so each lump draws two radii, then x, then y.
  const random = createRandom('comet');
  const head = group([ball(matte('#e8834a'), 1.15)]);
  // The flames are profiles of radius and height. A turn of 90 degrees about z sends their upper
  // end to -x, so the flame of length 5 that is placed at x 0.1 ends at x -4.9.
  return group(
    [
      group([head, face(head, { mood: 'happy', size: 1.05 })], { turn: [0, 50, 0] }),
      ...Array.from({ length: 7 }, () =>
        ball(matte('#c9663a'), [random(0.14, 0.3), random(0.14, 0.3), 0.1], {
          at: [random(-0.7, 0), random(-0.8, 0.8), 0.9],
        }),
      ),
      lathe(
        glow('#ff8a2f', 0.5),
        [
          [1.2, 0],
          [1.28, 0.6],
          [0.95, 2],
          [0.45, 3.6],
          [0, 5],
        ],
        { turn: [0, 0, 90], at: [0.1, 0, -0.15] },
      ),
      lathe(
        glow('#ffd23f', 0.7),
        [
          [0.8, 0.5],
          [0.85, 1],
          [0.55, 2],
          [0.2, 3],
          [0, 3.8],
        ],
        { turn: [0, 0, 90], at: [-0.1, 0.15, 0.45] },
      ),
    ],
    where,
  );
};
