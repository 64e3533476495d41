import type { Group } from 'three';
import { gloss, lighter, striped } from '../studio/paint.ts';
import { group, post, type Where } from '../studio/solids.ts';

/** A striped pipe with a thick lip at its open end, standing at height 0; turn it by 180 to hang it. */
export function pipe(colour: string, second: string, height: number, where: Where = {}): Group {
  return group(
    [
      post(striped(gloss(colour), second, 'rows', 0.62), 0.92, 0.92, height, { round: 0.06 }),
      post(gloss(lighter(colour, 0.08)), 1.16, 1.16, 0.72, { at: [0, height - 0.72, 0], round: 0.2 }),
      post('#123a44', 0.85, 0.85, 0.1, { at: [0, height - 0.06, 0], round: 0.04 }),
    ],
    where,
  );
}
