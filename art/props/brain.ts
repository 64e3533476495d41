/*
 * Builds a brain body with raised folds, hands it to `creature` for limbs and face, and adds gold
 * glasses in front. The caller supplies the hand and foot positions.
 */
import { creature } from '../figure/creature.ts';
import type { Face } from '../studio/face.ts';
import { gloss, gold } from '../studio/paint.ts';
import { ball, group, type Point, ring, tube, type Placement } from '../studio/solids.ts';

/** Brainard, a brain with round glasses, arms and legs. The brain is 2.4 wide. */
export const brainardTheBrain = (
  faceTraits: Face,
  hands: readonly [Point, Point],
  feet: readonly [Point, Point],
  where: Placement = {},
) => {
  const pink = gloss('#ff8fb8');
  // Four folds run outwards on each side from near the midline. Their starting points step back by
  // 0.42 each time, from z 0.3 to z -0.96.
  const body = group([
    ball(pink, [1.2, 1, 1]),
    ...[-1, 1].flatMap((side) =>
      [0, 1, 2, 3].map((i) =>
        tube(
          gloss(i % 2 ? '#ff7aab' : '#ffa3c6'),
          [
            [side * 0.12, 0.95 - i * 0.1, 0.3 - i * 0.42],
            [side * 0.55, 1.05 - i * 0.08, 0.42 - i * 0.42],
            [side * 0.95, 0.7 - i * 0.04, 0.32 - i * 0.38],
            [side * 1.2, 0.15, 0.2 - i * 0.3],
          ],
          0.26,
        ),
      ),
    ),
  ]);
  // The glasses have fixed coordinates near the default `eyesCentre`. A caller who moves the eyes
  // through `faceTraits` does not move the glasses.
  return group(
    [
      creature(body, {
        limbColour: '#e8609a',
        limbThickness: 0.14,
        gloveColour: '#ffffff',
        shoeColour: '#3b3f8a',
        shoulder: [1, -0.3, 0],
        hip: [0.4, -0.85, 0],
        hands,
        feet,
        face: { eyesCentre: [0, -0.1], size: 1, ...faceTraits },
      }),
      ...[-1, 1].map((side) =>
        ring(gold(), 0.3, 0.055, { at: [side * 0.37, -0.08, 1.04], turn: [0, side * 16, 0] }),
      ),
      ring(gold(), 0.09, 0.04, { at: [0, -0.04, 1.1] }),
    ],
    where,
  );
};
