import type { Group } from 'three';
import { gloss, lighter, striped } from '../studio/paint.ts';
import { group, post, type Placement } from '../studio/solids.ts';

/**
 * A striped pipe with a thick rim at its upper end, standing at height 0. Turn it by 180 degrees to let it
 * hang from above.
 */
export function pipe(colour: string, secondColour: string, height: number, where: Placement = {}): Group {
  return group(
    [
      post(striped(gloss(colour), secondColour, 'rows', 0.62), 0.92, 0.92, height, { edgeRadius: 0.06 }),
      post(gloss(lighter(colour, 0.08)), 1.16, 1.16, 0.72, {
        at: [0, height - 0.72, 0],
        edgeRadius: 0.2,
      }),
      post('#123a44', 0.85, 0.85, 0.1, { at: [0, height - 0.06, 0], edgeRadius: 0.04 }),
    ],
    where,
  );
}
