import type { Group } from 'three';
import { headOf } from '../figure/figure.ts';
import type { Face } from '../studio/face.ts';
import { felt } from '../studio/paint.ts';
import { group, tube, type Where } from '../studio/solids.ts';

/** A goose's head, one unit in radius, on a neck `long` units down. */
export const gooseHead = (mood: Face = {}, long = 1.6, where: Where = {}): Group =>
  group(
    [
      headOf({
        colour: felt('#ffffff'),
        snout: 'bill',
        muzzle: '#ff9a1f',
        face: { at: [0, 0.2], mouth: 'none', ...mood },
      }),
      tube(
        felt('#ffffff'),
        [
          [0, -0.6, -0.1],
          [0, -0.6 - long / 2, -0.15],
          [0, -0.6 - long, 0],
        ],
        [0.5, 0.55, 0.7],
      ),
    ],
    where,
  );
