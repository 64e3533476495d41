import { gloss, striped } from '../studio/paint.ts';
import { group, lathe, type Placement } from '../studio/solids.ts';

/** A rowing boat 4.6 long, its bow to +x. */
export const rowingBoat = (where: Placement = {}) =>
  group(
    [
      lathe(
        striped(gloss('#ff7a1f'), '#ffffff', 'rows', 0.55),
        [
          [0, -0.5],
          [0.9, -0.4],
          [1.25, 0.2],
          [1.4, 0.7],
          [1.22, 0.72],
          [1.05, 0.2],
          [0, 0],
        ],
        { size: [1.7, 1, 0.85] },
      ),
    ],
    where,
  );
