/*
 * Turns a wave outline into a slab, lays a lighter streak along it and covers the crest with foam
 * balls. The body has a group of its own because `face` receives it apart from the rest.
 */
import type { Group } from 'three';
import { type Face, face } from '../studio/face.ts';
import { felt, gloss, lighter } from '../studio/paint.ts';
import { ball, group, slab, tube, type Placement } from '../studio/solids.ts';

/** A wave that breaks to +x, four units wide, with foam on its crest. */
export function breakingWave(
  colour: string,
  foamColour = '#ffffff',
  faceTraits?: Face,
  where: Placement = {},
): Group {
  // The outline climbs the back at -x, passes over the crest to the lip at [1.85, 0.25], then cuts
  // back to [0.5, -0.1] for the hollow before it runs out to the foot.
  const water = group([
    slab(
      gloss(colour),
      [
        [-2.1, -1.6],
        [-2.05, -0.5],
        [-1.5, 0.75],
        [-0.4, 1.6],
        [0.8, 1.65],
        [1.75, 0.95],
        [1.85, 0.25],
        [1.35, 0.6],
        [0.75, 0.5],
        [0.5, -0.1],
        [0.75, -0.75],
        [1.4, -1.15],
        [2.3, -1.6],
      ],
      1.3,
      { smooth: true },
    ),
  ]);
  // Without `faceTraits` there is no face, while an empty object gives one with the defaults. The
  // foam balls follow the upper outline and end near the lip.
  return group(
    [
      water,
      tube(
        gloss(lighter(colour, 0.3)),
        [
          [-1.55, -0.35, 0.62],
          [-1.1, 0.6, 0.62],
          [-0.2, 1.15, 0.62],
        ],
        [0.16, 0.24, 0.14],
      ),
      faceTraits
        ? face(water, { eyesCentre: [-0.55, -0.35], size: 0.95, cheeks: false, ...faceTraits })
        : undefined,
      ...(
        [
          [-0.5, 1.65, 0.36],
          [0.15, 1.85, 0.42],
          [0.85, 1.75, 0.44],
          [1.45, 1.35, 0.46],
          [1.85, 0.75, 0.44],
          [1.85, 0.15, 0.32],
        ] as const
      ).map(([x, y, size]) => ball(felt(foamColour), size, { at: [x, y, 0.25] })),
    ],
    where,
  );
}
