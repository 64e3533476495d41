/*
 * Builds an opened banana skin: four strips, about a quarter turn (1.57) apart, fall from a shared
 * top to near the ground.
 */
import { group, tube, type Placement } from '../studio/solids.ts';

/**
 * The stalk starts at 0.55, below the strips' shared point at 0.6, so that no gap shows.
 */
export const bananaSkin = (where: Placement = {}) =>
  group(
    [0, 1, 2, 3]
      .map((i) =>
        tube(
          '#ffd21f',
          [
            [0, 0.6, 0],
            [Math.cos(i * 1.57 + 0.4) * 0.5, 0.4, Math.sin(i * 1.57 + 0.4) * 0.5],
            [Math.cos(i * 1.57 + 0.4) * 1.15, 0.06, Math.sin(i * 1.57 + 0.4) * 1.15],
          ],
          [0.16, 0.2, 0.08],
        ),
      )
      .concat([
        tube(
          '#8a5a1f',
          [
            [0, 0.55, 0],
            [0.05, 0.95, 0],
          ],
          0.09,
        ),
      ]),
    where,
  );
