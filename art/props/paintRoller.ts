import { gloss, metal, striped } from '../studio/paint.ts';
import { group, pill, tube, type Placement } from '../studio/solids.ts';

export const CORAL = '#ff5f5f';

/** A paint roller, its roll along x at the origin and its grip below, four units high. */
export const paintRoller = (where: Placement = {}) =>
  group(
    [
      pill(striped(gloss(CORAL), '#ff8a80', 'rows', 0.5), 0.62, 3.1, { turn: [0, 0, 90] }),
      tube(
        metal(),
        [
          [1.5, 0, 0],
          [1.95, 0, 0],
          [1.95, -0.9, 0],
          [0, -1, 0],
          [0, -1.6, 0],
        ],
        0.1,
      ),
      pill(gloss('#2f8bff'), 0.2, 2, { at: [0, -2.3, 0] }),
    ],
    where,
  );
