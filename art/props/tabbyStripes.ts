/*
 * Builds felt stripes: three across the top and two on each side.
 */
import { felt } from '../studio/paint.ts';
import { group, tube } from '../studio/solids.ts';

/**
 * One object, made when the module loads and shared by its users. Its coordinates are already at
 * head height.
 */
export const tabbyStripes = group([
  ...[-0.34, 0, 0.34].map((x) =>
    tube(
      felt('#d9702a'),
      [
        [x * 0.9, 3.05, 0.55],
        [x * 1.1, 2.85, 0.82],
      ],
      0.09,
    ),
  ),
  ...[-1, 1].flatMap((side) =>
    [0, 1].map((i) =>
      tube(
        felt('#d9702a'),
        [
          [side * 0.98, 2.3 - i * 0.24, 0.25],
          [side * 0.8, 2.26 - i * 0.22, 0.58],
        ],
        0.07,
      ),
    ),
  ),
]);
