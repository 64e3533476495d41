/*
 * Builds a rock from one large ball and nine bumps in a ring, then adds an optional face. The body
 * has a group of its own because it goes both into the result and into `face`.
 */
import type { Group } from 'three';
import { createRandom } from '../studio/random.ts';
import { type Face, face } from '../studio/face.ts';
import { lighter, matte } from '../studio/paint.ts';
import { ball, group, type Placement } from '../studio/solids.ts';

/** A round rock with bumps and a face. Its radius is a little more than one unit. */
export function boulder(colour = '#a08f86', faceTraits: Face | false = {}, where: Placement = {}): Group {
  // The seed includes the colour. Each bump draws its tint, two radii and depth in that order, so
  // an extra draw shifts all later ones.
  const random = createRandom(`boulder${colour}`);
  const body = group([
    ball(matte(colour), [1.15, 1.08, 1.05]),
    ...Array.from({ length: 9 }, (_, i) => {
      const angle = (i / 9) * Math.PI * 2;
      return ball(matte(lighter(colour, random(0, 0.14))), [random(0.4, 0.6), random(0.36, 0.56), 0.5], {
        at: [Math.cos(angle) * 0.82, Math.sin(angle) * 0.78, random(-0.3, 0.1)],
      });
    }),
  ]);
  // An empty object is truthy and gives the default angry face; `false` leaves the face out. The
  // caller's traits are spread last and win.
  return group(
    [
      body,
      faceTraits
        ? face(body, { mood: 'angry', eyes: 'white', size: 1.1, cheeks: false, ...faceTraits })
        : undefined,
    ],
    where,
  );
}
