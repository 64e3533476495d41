/*
 * Builds a foot from a leg tube, a tilted ball with a darker sole, and toes that each carry a
 * nail.
 */
import type { Group } from 'three';
import { type Colour, darker, felt, matte } from '../studio/paint.ts';
import { ball, group, type Point, tube, type Placement } from '../studio/solids.ts';

/** A big bare foot that kicks towards +x, its leg coming from the upper left. */
export function trollFoot(colour = '#5fae3c', where: Placement = {}): Group {
  const hide: Colour = felt(colour);
  const toes: Point[] = [
    [1.55, 0.55, 0.05],
    [1.62, 0.2, 0.42],
    [1.5, -0.1, 0.68],
    [1.3, -0.35, 0.85],
  ];
  // The toe radius shrinks by 0.045 per step, from 0.42 to 0.285 for the fourth, so the order of
  // `toes` matters. Each nail is placed relative to its toe and follows when that moves.
  return group(
    [
      tube(
        hide,
        [
          [-3.4, 3, -0.3],
          [-1.6, 1.7, -0.1],
          [-0.5, 0.4, 0],
        ],
        [0.85, 0.7, 0.75],
      ),
      ball(hide, [1.35, 0.72, 0.85], { at: [0.25, 0, 0.1], turn: [0, -18, 18] }),
      ball(matte(darker(colour, 0.35)), [1.2, 0.5, 0.75], { at: [0.3, -0.32, 0.14], turn: [0, -18, 18] }),
      ...toes.flatMap((at, i) => [
        ball(hide, 0.42 - i * 0.045, { at }),
        ball('#f4efc8', [0.14, 0.17, 0.16], { at: [at[0] + 0.3 - i * 0.03, at[1] + 0.16, at[2] + 0.08] }),
      ]),
    ],
    where,
  );
}
