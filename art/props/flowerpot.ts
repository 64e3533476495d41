/*
 * Stacks a tapered pot, a rim and a flower that starts at y 0.7, within the rim's height.
 */
import { group, post, type Placement } from '../studio/solids.ts';
import { flower } from './outdoors.ts';

export const flowerpot = (where: Placement = {}) =>
  group(
    [
      post('#e07a4a', 0.36, 0.52, 0.72),
      post('#e88a5a', 0.58, 0.58, 0.2, { at: [0, 0.62, 0] }),
      flower('#ff5f9a', { at: [0, 0.7, 0], size: 1.3 }),
    ],
    where,
  );
