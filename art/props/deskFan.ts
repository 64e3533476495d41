/*
 * Builds a fan from a foot, a post, three blades, a hub and a ring around them.
 */
import type { Group } from 'three';
import { type Colour, gloss, metal } from '../studio/paint.ts';
import { ball, group, post, ring, type Placement } from '../studio/solids.ts';

/** A desk fan blowing towards +z, about three units high around the origin. */
export function deskFan(colour: Colour = '#14b3a8', where: Placement = {}): Group {
  // Each blade is offset and pitched by 34 degrees inside a group, and that group then turns about
  // the hub's centre at y 0.3. With both turns on the ball itself, the blade would spin in place
  // and not move round the hub.
  return group(
    [
      post(gloss(colour), 0.95, 0.8, 0.32, { at: [0, -1.9, -0.2], edgeRadius: 0.14 }),
      post(metal('#dbe3f2'), 0.2, 0.2, 1, { at: [0, -1.65, -0.25] }),
      ...[45, 165, 285].map((turn) =>
        group([ball('#ffffff', [0.34, 0.62, 0.1], { at: [0, 0.58, 0], turn: [0, 34, 0] })], {
          at: [0, 0.3, 0],
          turn: [0, 0, turn],
        }),
      ),
      ball(gloss('#ff5a3c'), 0.3, { at: [0, 0.3, 0.15] }),
      ring(gloss(colour), 1.35, 0.2, { at: [0, 0.3, 0] }),
    ],
    where,
  );
}
