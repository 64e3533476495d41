/*
 * Assembles a hammer from a handle with a coloured grip, a steel head and two claws mirrored in z.
 */
import type { Group } from 'three';
import { type Colour, gloss, matte, metal } from '../studio/paint.ts';
import { box, group, pill, post, tube, type Placement } from '../studio/solids.ts';

/** A carpenter's hammer, its face to +x and its claws to -x, three and a half units long. */
export function clawHammer(gripColour: Colour = '#2f8bff', where: Placement = {}): Group {
  const steel = metal('#dfe7f5');
  // The claws differ just in the sign of z. Their centres are 0.28 apart at the root and 0.56 at
  // the tip, while the thickness falls from 0.27 to 0.1, so the gap opens towards -x.
  return group(
    [
      pill(matte('#e8a25c'), 0.17, 2.9, { at: [0, -0.9, 0] }),
      pill(gloss(gripColour), 0.25, 1.4, { at: [0, -1.8, 0] }),
      box(steel, 1, 0.66, 0.66, { at: [0.05, 0.5, 0], edgeRadius: 0.18 }),
      post(steel, 0.46, 0.52, 0.55, { at: [0.5, 0.5, 0], turn: [0, 0, -90], edgeRadius: 0.1 }),
      ...[-1, 1].map((side) =>
        tube(
          steel,
          [
            [-0.3, 0.55, side * 0.14],
            [-0.95, 0.55, side * 0.2],
            [-1.5, 0.15, side * 0.28],
          ],
          [0.27, 0.22, 0.1],
        ),
      ),
    ],
    where,
  );
}
