/*
 * Stacks a chalk stick and two sleeve bands, then gives them to `creature` for arms, legs and
 * face, in a standing pose that the caller can override.
 */
import type { Group } from 'three';
import { creature, type Limbs } from '../figure/creature.ts';
import { gloss, matte } from '../studio/paint.ts';
import { group, post, type Placement } from '../studio/solids.ts';

/** A stick of chalk in a paper sleeve with red sneakers, 3.4 high around the origin. */
export function chalkStick(limbs: Limbs, where: Placement = {}): Group {
  // Each layer is wider than the one it surrounds (0.78, 0.83, 0.845), so that its surface shows
  // outside.
  const body = group([
    post(matte('#fdfdf6'), 0.78, 0.74, 2.7, { at: [0, -1.35, 0], edgeRadius: 0.14 }),
    post(matte('#4fc3e8'), 0.83, 0.83, 0.95, { at: [0, -1.3, 0], edgeRadius: 0.06 }),
    post(matte('#ffd23f'), 0.845, 0.845, 0.2, { at: [0, -0.72, 0], edgeRadius: 0.04 }),
  ]);
  // `limbs.face` is merged separately, after the spread. Otherwise a face with just a mood would
  // replace the whole object and lose `eyesCentre` and `size`.
  return creature(
    body,
    {
      limbColour: matte('#fdfdf6'),
      limbThickness: 0.15,
      gloveColour: '#ffffff',
      shoeColour: gloss('#ff4b3e'),
      shoulder: [0.7, -0.25, 0],
      hip: [0.35, -1.3, 0],
      hands: [
        [-1.3, -0.6, 0.3],
        [1.3, 0.5, 0.3],
      ],
      feet: [
        [-0.42, -2, 0],
        [0.42, -2, 0],
      ],
      ...limbs,
      face: { eyesCentre: [0, 0.55], size: 0.85, ...limbs.face },
    },
    where,
  );
}
