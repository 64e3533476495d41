import type { Group } from 'three';
import { glow } from '../studio/paint.ts';
import { group, lathe, type Placement } from '../studio/solids.ts';

/**
 * The flame of a jet engine: three units long, from the origin downwards. Its bright core is visible from +z.
 */
export const jetFlame = (where: Placement = {}): Group =>
  group(
    (
      [
        ['#ff3a0a', 1, 0, 0.1],
        ['#ff8a00', 0.74, 0.42, 0.25],
        ['#ffd84a', 0.46, 0.78, 0.5],
      ] as const
    ).map(([colour, size, z, light]) =>
      lathe(
        glow(colour, light),
        [
          [0, 0],
          [0.5, -0.1],
          [0.85, -0.9],
          [0.5, -2],
          [0, -3],
        ],
        { size, at: [0, 0, z] },
      ),
    ),
    where,
  );
