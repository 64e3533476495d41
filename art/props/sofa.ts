/*
 * Builds a sofa facing +z from rounded felt boxes, with darker arms and lighter cushions.
 */
import { felt } from '../studio/paint.ts';
import { box, group, type Placement } from '../studio/solids.ts';

/**
 * Seat and arms both end at height 0.25 (0.7 - 0.45 and 0.9 - 0.65), not at 0.
 */
export const sofa = (where: Placement = {}) =>
  group(
    [
      box(felt('#e05a4a'), 4, 0.9, 1.7, { at: [0, 0.7, 0], edgeRadius: 0.32 }),
      box(felt('#e05a4a'), 4, 1.7, 0.7, { at: [0, 1.35, -0.7], edgeRadius: 0.32 }),
      ...[-1, 1].map((side) =>
        box(felt('#c94a3c'), 0.7, 1.3, 1.8, { at: [side * 2, 0.9, 0], edgeRadius: 0.3 }),
      ),
      ...[-0.85, 0.85].map((x) =>
        box(felt('#f07a68'), 1.6, 0.42, 1.4, { at: [x, 1.2, 0.1], edgeRadius: 0.18 }),
      ),
    ],
    where,
  );
