/*
 * Adds ears, horns and a beard to a head from the shared head builder. Each ear and horn is
 * written once and mirrored by a `side` of -1 or 1, which flips its x position and the ear's tilt.
 */
import type { Group } from 'three';
import { headOf } from '../figure/figure.ts';
import type { Face } from '../studio/face.ts';
import { felt, matte } from '../studio/paint.ts';
import { ball, group, tube, type Placement } from '../studio/solids.ts';

/** A goat's head, one unit in radius, with horns that lean back and a beard. */
export function goatHead(faceTraits: Face = {}, furColour = '#f4eee4', where: Placement = {}): Group {
  // The horns thin from 0.25 to 0.07 with one radius per point. The beard's middle tuft hangs
  // lowest, at y -1.2; the outer two sit at -1.04, tilted 9.6 degrees in opposite directions.
  return group(
    [
      headOf({ colour: felt(furColour), snout: 'cow', snoutColour: '#ffffff', face: faceTraits }),
      ...[-1, 1].flatMap((side) => [
        ball(felt('#d8c8b4'), [0.58, 0.19, 0.16], { at: [side * 1.25, 0.1, 0], turn: [0, 0, side * -32] }),
        tube(
          matte('#8a7462'),
          [
            [side * 0.3, 0.8, 0.2],
            [side * 0.42, 1.45, 0.15],
            [side * 0.85, 1.95, -0.1],
            [side * 1.35, 1.95, -0.3],
          ],
          [0.25, 0.22, 0.17, 0.07],
        ),
      ]),
      ...[-0.16, 0, 0.16].map((x) =>
        ball(felt('#ffffff'), [0.18, 0.62, 0.18], {
          at: [x, -1.2 + Math.abs(x), 0.55],
          turn: [0, 0, x * 60],
        }),
      ),
    ],
    where,
  );
}
