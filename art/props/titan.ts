/*
 * Builds a horned, glowing-faced head from a few solids placed around one origin, and hands
 * `where` to the outer group so that the whole is placed at once.
 */
import { glow, matte } from '../studio/paint.ts';
import { ball, box, group, post, tube, type Placement } from '../studio/solids.ts';

export const lavaTitan = (where: Placement = {}) => {
  const head = group([
    box(matte('#4a2f38'), 5, 4, 2.6, { edgeRadius: 1 }),
    box(matte('#3a242c'), 5.3, 0.9, 1, { at: [0, 1, 1.1], edgeRadius: 0.3 }),
  ]);
  // Eyes and horns are mirrored by `side`, which flips both x and tilt: one eye sits at -1.2
  // turned -14 degrees, the other at 1.2 turned 14.
  return group(
    [
      head,
      ...[-1, 1].flatMap((side) => [
        ball(glow('#ffc21f', 1.5), [0.62, 0.36, 0.2], {
          at: [side * 1.2, 0.35, 1.35],
          turn: [0, 0, side * 14],
        }),
        post(matte('#4a2f38'), 0.7, 0.12, 1.8, {
          at: [side * 1.9, 1.5, 0],
          turn: [0, 0, side * -24],
          edgeRadius: 0.14,
        }),
      ]),
      tube(
        glow('#ff7a1f', 1.2),
        [
          [-1.4, -0.9, 1.3],
          [-0.7, -1.25, 1.4],
          [0, -0.95, 1.4],
          [0.7, -1.25, 1.4],
          [1.4, -0.9, 1.3],
        ],
        0.17,
      ),
      tube(
        glow('#ff7a1f', 0.9),
        [
          [-0.2, 1.9, 1],
          [0.2, 1.3, 1.5],
          [-0.1, 0.7, 1.4],
        ],
        0.08,
      ),
    ],
    where,
  );
};
