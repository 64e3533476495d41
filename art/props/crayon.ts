/*
 * Builds a crayon from a straight body, two darker bands and a tapered tip.
 */
import type { Group } from 'three';
import { darker, matte } from '../studio/paint.ts';
import { group, post, type Placement } from '../studio/solids.ts';

/** An upright wax crayon, three units high on its base. */
export function crayon(colour: string, where: Placement = {}): Group {
  // The bands' radius of 0.435 clears the body's 0.42. The tip starts at 2.15, just inside the
  // body's top at 2.2, so no gap shows.
  return group(
    [
      post(matte(colour), 0.42, 0.42, 2.2, { edgeRadius: 0.06 }),
      post(matte(darker(colour, 0.22)), 0.435, 0.435, 0.16, { at: [0, 0.35, 0], edgeRadius: 0.04 }),
      post(matte(darker(colour, 0.22)), 0.435, 0.435, 0.16, { at: [0, 1.75, 0], edgeRadius: 0.04 }),
      post(matte(colour), 0.36, 0.14, 0.75, { at: [0, 2.15, 0], edgeRadius: 0.08 }),
    ],
    where,
  );
}
