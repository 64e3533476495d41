import type { Group } from 'three';
import { type Face, face } from '../studio/face.ts';
import { gloss } from '../studio/paint.ts';
import { ball, group, post, type Placement } from '../studio/solids.ts';

/**
 * A rubber duck, about 1.6 long, floating at height 0 and looking to +z. Without a face (`false`), it has few
 * corners: use it for ducks in the distance.
 */
export function duck(colour = '#ffd91f', faceTraits: Face | false = {}, where: Placement = {}): Group {
  // Small balls have fewer corners than large ones. So draw small balls and scale them up.
  if (!faceTraits) {
    return group(
      [
        ball(colour, [0.17, 0.14, 0.21], { at: [0, 0.36, 0], size: 4 }),
        ball(colour, 0.13, { at: [0, 1.12, 0.3], size: 3.9 }),
        ball('#ff7a1f', [0.2, 0.07, 0.22], { at: [0, 1.06, 0.82] }),
      ],
      where,
    );
  }
  const rubber = gloss(colour);
  const skull = group([ball(rubber, 0.5)]);
  return group(
    [
      ball(rubber, [0.68, 0.52, 0.85], { at: [0, 0.36, 0] }),
      post(rubber, 0.3, 0.05, 0.6, { at: [0, 0.5, -0.6], turn: [-50, 0, 0], edgeRadius: 0.1 }),
      ...[-1, 1].map((side) =>
        ball(rubber, [0.14, 0.28, 0.44], { at: [side * 0.66, 0.46, -0.06], turn: [16, 0, side * -12] }),
      ),
      group(
        [
          skull,
          face(skull, {
            size: 0.52,
            mouth: 'none',
            eyeGap: 1.1,
            cheeks: false,
            eyesCentre: [0, 0.08],
            ...faceTraits,
          }),
        ],
        { at: [0, 1.12, 0.3] },
      ),
      ball('#ff7a1f', [0.2, 0.07, 0.22], { at: [0, 1.06, 0.82] }),
    ],
    where,
  );
}
