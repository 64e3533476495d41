/*
 * Builds a festive wreath from one ring, a circle of balls and two ribbon tails, then places them
 * together as one group.
 */
import { felt, gloss } from '../studio/paint.ts';
import { ball, group, ring, tube, type Placement } from '../studio/solids.ts';

/**
 * Eleven steps of 0.571 make 6.28 radians, a full circle, so another ball count needs another
 * step.
 */
export const wreath = (where: Placement = {}) =>
  group(
    [
      ring(felt('#3fa84a'), 1, 0.3),
      ...Array.from({ length: 11 }, (_, i) =>
        ball(i % 2 ? '#ff6fb0' : '#ffd23f', 0.2, { at: [Math.cos(i * 0.571), Math.sin(i * 0.571), 0.28] }),
      ),
      ...[-1, 1].map((side) =>
        tube(
          gloss('#ff3b5c'),
          [
            [0, -1.05, 0.2],
            [side * 0.4, -1.5, 0.3],
            [side * 0.55, -2, 0.2],
          ],
          0.17,
          { flat: 0.4 },
        ),
      ),
    ],
    where,
  );
