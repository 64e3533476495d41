import { gold, matte } from '../studio/paint.ts';
import { group, post, slab, tube, type Placement } from '../studio/solids.ts';

/** A feather that writes, its nib at the origin. */
export const quill = (colour: string, where: Placement = {}) =>
  group(
    [
      post(gold(), 0.09, 0.02, 0.4, { at: [0, 0.38, 0], turn: [180, 0, 0], edgeRadius: 0.02 }),
      tube(
        '#fff6e0',
        [
          [0, 0.3, 0],
          [0.05, 1.2, 0],
          [0.3, 2.6, 0],
        ],
        0.06,
      ),
      slab(
        matte(colour),
        [
          [0, 0.9],
          [0.45, 1.3],
          [0.72, 2.1],
          [0.5, 2.9],
          [0.36, 3.1],
          [0.05, 2.6],
          [-0.28, 1.9],
          [-0.2, 1.2],
        ],
        0.16,
        { smooth: true },
      ),
    ],
    where,
  );
