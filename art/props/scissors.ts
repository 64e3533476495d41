/*
 * Makes both halves with one helper, mirrored by `side`, and covers the joint with a golden pin.
 */
import type { Group } from 'three';
import { gloss, gold, metal } from '../studio/paint.ts';
import { ball, group, ring, slab, tube, type Placement } from '../studio/solids.ts';

/** Scissors that point upwards, about four units long. Their joint is the origin. */
export function scissors(colour = '#ff4b5c', openDegrees = 16, where: Placement = {}): Group {
  // Each half turns about the origin by `openDegrees`, so the default of 16 leaves 32 degrees
  // between the blades. The small z offset puts the halves at different depths where they cross.
  const half = (side: 1 | -1) =>
    group(
      [
        slab(
          metal('#e6edf8'),
          [
            [-0.26, 0],
            [0.26, 0],
            [0.2, 1.2],
            [0.02, 2.1],
            [-0.1, 2.1],
            [-0.28, 1],
          ],
          0.24,
          { smooth: true, edgeRadius: 0.09, size: [side, 1, 1] },
        ),
        tube(
          gloss(colour),
          [
            [0, 0, 0],
            [side * 0.1, -0.5, 0],
            [side * 0.34, -0.9, 0],
          ],
          0.17,
        ),
        ring(gloss(colour), 0.42, 0.16, { at: [side * 0.5, -1.35, 0], size: [1, 1.25, 1] }),
      ],
      { turn: [0, 0, side * openDegrees], at: [0, 0, side * 0.08] },
    );
  return group([half(1), half(-1), ball(gold(), [0.16, 0.16, 0.12], { at: [0, 0, 0.25] })], where);
}
