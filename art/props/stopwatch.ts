/*
 * Builds a stopwatch by stacking case, dial, marks and hand towards +z, with a button on top.
 */
import type { Group } from 'three';
import { type Colour, gloss, matte, metal } from '../studio/paint.ts';
import { ball, group, pill, post, type Placement } from '../studio/solids.ts';

/** A stopwatch with a radius of 1.3 units, facing +z. */
export function stopwatch(
  colour: Colour = gloss('#ffd21f'),
  secondColour = '#ff4d5e',
  where: Placement = {},
): Group {
  // Marks and hand are placed above the centre inside their own groups, so turning the group
  // swings them around the dial. A negative turn is clockwise from the front: -48 degrees is 8
  // seconds past the top.
  return group(
    [
      post(colour, 1.3, 1.3, 0.6, { at: [0, 0, -0.35], turn: [90, 0, 0], edgeRadius: 0.2 }),
      post(matte('#ffffff'), 1.02, 1.02, 0.2, { at: [0, 0, 0.15], turn: [90, 0, 0], edgeRadius: 0.05 }),
      ...[0, 90, 180, 270].map((turn) =>
        group([pill('#2b2440', 0.07, 0.24, { at: [0, 0.8, 0.36] })], { turn: [0, 0, turn] }),
      ),
      group([pill(secondColour, 0.13, 0.95, { at: [0, 0.32, 0.4] })], { turn: [0, 0, -48] }),
      ball('#2b2440', 0.18, { at: [0, 0, 0.4] }),
      post(metal('#dbe3f2'), 0.22, 0.22, 0.5, { at: [0, 1.15, -0.05] }),
      post(gloss(secondColour), 0.38, 0.38, 0.34, { at: [0, 1.5, -0.05], edgeRadius: 0.12 }),
    ],
    where,
  );
}
