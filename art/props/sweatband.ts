/*
 * Builds a white ring with a thinner red one around it, both tilted slightly, at 86 degrees
 * instead of 90.
 */
import { matte } from '../studio/paint.ts';
import { group, ring, type Placement } from '../studio/solids.ts';

export const sweatband = (where: Placement = {}) =>
  group(
    [
      ring(matte('#ffffff'), 0.84, 0.12, { at: [0, 0.44, 0], turn: [86, 0, 0] }),
      ring(matte('#ff5a4a'), 0.86, 0.05, { at: [0, 0.45, 0], turn: [86, 0, 0], size: [1, 1, 1.4] }),
    ],
    where,
  );
