import { metal } from '../studio/paint.ts';
import { ball, group, tube, type Placement } from '../studio/solids.ts';

/** A dinner fork, seven units long. Its tines are at the origin and point downwards. */
export const dinnerFork = (where: Placement = {}) =>
  group(
    [
      ...[-0.66, -0.22, 0.22, 0.66].map((x) =>
        tube(
          metal('#eef2fa'),
          [
            [x * 0.7, 0.9, 0],
            [x, 0.2, 0.1],
            [x, -1.6, 0],
          ],
          [0.16, 0.17, 0.1],
        ),
      ),
      ball(metal('#eef2fa'), [0.85, 0.6, 0.22], { at: [0, 1.1, 0] }),
      tube(
        metal('#eef2fa'),
        [
          [0, 1.4, 0],
          [0, 3, 0],
          [0, 6, 0],
        ],
        [0.3, 0.2, 0.34],
      ),
    ],
    where,
  );
