/*
 * Assembles a galloping pony from tubes and balls, with the body along x and the head as a
 * separate group that is built facing +z and then turned. One `leg` helper draws all four legs,
 * and the sign and size of its reach create the gallop. The traits supply the colours, the face,
 * the stretch and an optional rider.
 */
import type { Group, Object3D } from 'three';
import { type Face, face } from '../studio/face.ts';
import { felt, gloss, lighter, matte } from '../studio/paint.ts';
import { ball, group, type Point, post, tube, type Placement } from '../studio/solids.ts';

export interface PonyTraits {
  coatColour: string;
  maneColour: string;
  saddleColour: string;
  /**
   * Merged over the pony's own defaults, so a caller needs to give only what differs.
   */
  face?: Face;
  /** -1 draws the front and hind legs together, 1 stretches them apart. */
  legStretch?: number;
  /**
   * Should be modelled facing +z with its seat at its own origin, as it is turned by 90 degrees to
   * look along +x and moved to the saddle.
   */
  rider?: Object3D;
}

/** A pony that gallops towards +x, about four units long. Its hooves are near height 0. */
export function pony(
  { coatColour, maneColour, saddleColour, face: faceTraits, legStretch = 1, rider }: PonyTraits,
  where: Placement = {},
): Group {
  const hide = felt(coatColour);
  const skull = group([
    ball(hide, [0.62, 0.72, 0.66], { at: [0, 0, 0] }),
    ball(felt(lighter(coatColour, 0.4)), [0.44, 0.4, 0.62], { at: [0, -0.3, 0.52] }),
  ]);
  // Knee, ankle and hoof are offset from the hip along x in proportion to `reach`, while their
  // heights stay fixed. With a hip at x 0.85 and a reach of 1, the knee is at 1.4, the ankle at
  // 2.1 and the hoof at 2.17. A negative reach sends the leg backwards.
  const leg = (hip: Point, reach: number) =>
    group([
      tube(
        hide,
        [hip, [hip[0] + reach * 0.55, 0.85, hip[2]], [hip[0] + reach * 1.25, 0.42, hip[2]]],
        [0.36, 0.22, 0.19],
      ),
      ball(gloss(maneColour), [0.26, 0.2, 0.24], { at: [hip[0] + reach * 1.32, 0.32, hip[2]] }),
    ]);
  // The hind legs get the negated stretch of the front ones, and the legs at negative z get only
  // 0.55 of it, so that the four don't move as identical pairs. At a stretch of -1 the near hooves
  // cross below the belly, the front one at x -0.47 and the hind one at 0.47.
  return group(
    [
      ball(hide, [1.35, 0.82, 0.78], { at: [0, 1.75, 0] }),
      tube(
        hide,
        [
          [0.85, 1.95, 0],
          [1.4, 2.6, 0],
          [1.75, 3.2, 0],
        ],
        [0.62, 0.44, 0.42],
      ),
      group(
        [
          skull,
          face(skull, { eyesCentre: [0, 0.08], size: 0.82, eyeGap: 1.15, mouthDistance: 1.1, ...faceTraits }),
          ...[-1, 1].flatMap((side) => [
            post(hide, 0.19, 0.04, 0.55, {
              at: [side * 0.36, 0.55, -0.05],
              turn: [0, 0, side * -14],
              edgeRadius: 0.07,
            }),
            ball('#5a3a44', [0.05, 0.07, 0.04], { at: [side * 0.17, -0.26, 1.12] }),
          ]),
          ...[0, 1, 2].map((i) =>
            ball(felt(maneColour), [0.3, 0.24, 0.3], {
              at: [0.05 - i * 0.1, 0.72 - i * 0.05, 0.25 - i * 0.3],
            }),
          ),
        ],
        { at: [1.95, 3.35, 0], turn: [0, 58, 0] },
      ),
      ...[0, 1, 2, 3, 4].map((i) =>
        tube(
          felt(i % 2 ? maneColour : lighter(maneColour, 0.2)),
          [
            [1.6 - i * 0.22, 3.6 - i * 0.32, 0],
            [1 - i * 0.24, 3.8 - i * 0.32, 0.1],
            [0.25 - i * 0.2, 3.5 - i * 0.3, (i % 2) * 0.3],
          ],
          [0.24, 0.27, 0.07],
        ),
      ),
      ...[0, 1, 2].map((i) =>
        tube(
          felt(i % 2 ? maneColour : lighter(maneColour, 0.2)),
          [
            [-1.2, 2, 0],
            [-2, 2.35 - i * 0.22, i * 0.14 - 0.14],
            [-2.9, 1.95 - i * 0.34, i * 0.2 - 0.2],
          ],
          [0.2, 0.3, 0.06],
        ),
      ),
      ball(matte(saddleColour), [0.72, 0.5, 0.86], { at: [-0.1, 2.1, 0] }),
      leg([0.85, 1.5, 0.42], legStretch),
      leg([0.7, 1.5, -0.42], legStretch * 0.55),
      leg([-0.85, 1.5, 0.42], -legStretch),
      leg([-0.7, 1.5, -0.42], -legStretch * 0.55),
      rider ? group([rider], { at: [-0.15, 2.1, 0], turn: [0, 90, 0] }) : undefined,
    ],
    where,
  );
}
