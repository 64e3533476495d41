/*
 * Builds a ghost from one turned profile, a face and two bent arms that taper towards their ends.
 */
import { type Face, face } from '../studio/face.ts';
import { paint } from '../studio/paint.ts';
import { group, lathe, tube, type Placement } from '../studio/solids.ts';

/** A ghost like a skittle: a round head on a full skirt, no feet. */
export const skittleGhost = (colour: string, faceTraits: Face, where: Placement = {}) => {
  // The body is made before the outer group because `face` takes it as an argument as well.
  const body = group([
    lathe(paint(colour, { roughness: 0.35, lacquer: 0.7, glow: 0.16 }), [
      [0, 0.1],
      [0.75, 0.12],
      [0.95, 0.35],
      [0.72, 1.1],
      [0.42, 1.55],
      [0.66, 2.05],
      [0.55, 2.55],
      [0, 2.8],
    ]),
  ]);
  // `faceTraits` comes after the defaults, so a caller can move the eyes or bring back the cheeks.
  return group(
    [
      body,
      face(body, { eyesCentre: [0, 2.14], size: 0.62, cheeks: false, ...faceTraits }),
      ...[-1, 1].map((side) =>
        tube(
          paint(colour, { glow: 0.16 }),
          [
            [side * 0.5, 1.35, 0.1],
            [side * 1, 1.5, 0.4],
            [side * 1.15, 1.85, 0.7],
          ],
          [0.2, 0.15],
        ),
      ),
    ],
    where,
  );
};
