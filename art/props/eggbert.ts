/*
 * Builds an egg-shaped body and passes it to `creature`, with hand and foot positions from the
 * caller.
 */
import { creature } from '../figure/creature.ts';
import type { Face } from '../studio/face.ts';
import { paint } from '../studio/paint.ts';
import { group, lathe, type Point, type Placement } from '../studio/solids.ts';
export const eggbertTheEgg = (
  faceTraits: Face,
  hands: readonly [Point, Point],
  feet: readonly [Point, Point],
  where: Placement = {},
) => {
  // The profile lists radius and height from the bottom up. Radius 0 at both ends closes the
  // shell, and the widest point, 1.06, lies below the middle.
  const shell = group([
    lathe(paint('#fff3dc', { roughness: 0.35, lacquer: 0.7 }), [
      [0, -1.25],
      [0.72, -1.05],
      [1.06, -0.3],
      [0.86, 0.6],
      [0.42, 1.2],
      [0, 1.34],
    ]),
  ]);
  // The shoulder and hip are fixed points chosen for this profile, so a new shell shape needs new
  // values here.
  return creature(
    shell,
    {
      limbColour: '#e8a04a',
      limbThickness: 0.13,
      gloveColour: '#ffffff',
      shoeColour: '#ff5f4a',
      shoulder: [0.98, -0.1, 0],
      hip: [0.36, -1.08, 0],
      hands,
      feet,
      face: { eyesCentre: [0, 0.12], size: 1.06, ...faceTraits },
    },
    where,
  );
};
