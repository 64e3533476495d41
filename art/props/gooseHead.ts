import type { Group } from 'three';
import { headOf } from '../figure/figure.ts';
import type { Face } from '../studio/face.ts';
import { felt } from '../studio/paint.ts';
import { group, tube, type Placement } from '../studio/solids.ts';

/** A goose's head with a radius of one unit, on a neck that is `length` units long. */
export const gooseHead = (faceTraits: Face = {}, length = 1.6, where: Placement = {}): Group =>
  group(
    [
      headOf({
        colour: felt('#ffffff'),
        snout: 'bill',
        snoutColour: '#ff9a1f',
        face: { eyesCentre: [0, 0.2], mouth: 'none', ...faceTraits },
      }),
      tube(
        felt('#ffffff'),
        [
          [0, -0.6, -0.1],
          [0, -0.6 - length / 2, -0.15],
          [0, -0.6 - length, 0],
        ],
        [0.5, 0.55, 0.7],
      ),
    ],
    where,
  );
