/*
 * Lays one wedge-shaped slab per colour around the origin, then adds a rim, a white ball at the
 * start of each wedge, a hub and a pointer. Wedges and balls share one angle step, so both follow
 * the number of colours.
 */
import type { Group } from 'three';
import { type Colour, gloss, gold } from '../studio/paint.ts';
import { ball, type Point2D, group, post, ring, slab, type Placement } from '../studio/solids.ts';

/** A wheel of fortune, two units in radius, its pointer on top. */
export function fortuneWheel(
  colours: readonly string[],
  rimColour: Colour = gold(),
  where: Placement = {},
): Group {
  const fieldAngle = (Math.PI * 2) / colours.length;
  const getFieldOutline = (i: number): Point2D[] => [
    [0, 0],
    ...Array.from({ length: 9 }, (_, step): Point2D => {
      // Step 8 of one field falls on step 0 of the next, so neighbours share an edge: with 8
      // colours, field 0 runs from 0 to 45 degrees.
      const angle = (i + step / 8) * fieldAngle;
      return [Math.cos(angle) * 1.75, Math.sin(angle) * 1.75];
    }),
  ];
  return group(
    [
      ...colours.map((colour, i) => slab(gloss(colour), getFieldOutline(i), 0.4, { edgeRadius: 0.06 })),
      ring(rimColour, 1.82, 0.24),
      ...colours.map((_, i) =>
        ball('#ffffff', 0.15, {
          at: [Math.cos(i * fieldAngle) * 1.82, Math.sin(i * fieldAngle) * 1.82, 0.2],
        }),
      ),
      ball(rimColour, [0.42, 0.42, 0.3], { at: [0, 0, 0.2] }),
      post(gloss('#ffffff'), 0.36, 0.05, 0.8, {
        at: [0, 2.35, 0.25],
        turn: [180, 0, 0],
        edgeRadius: 0.1,
      }),
    ],
    where,
  );
}
