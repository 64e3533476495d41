/*
 * Builds a soft body from a box with four stretched corner balls, hands it to `face`, and adds a
 * tassel beyond each corner. The tassels take a lighter tint of `colour` unless the caller passes
 * their own.
 */
import type { Group } from 'three';
import { type Face, face } from '../studio/face.ts';
import { type Colour, felt, lighter } from '../studio/paint.ts';
import { ball, box, group, type Placement } from '../studio/solids.ts';

/** A plump pillow, three units wide, with tassels. */
export function pillow(
  colour = '#8fb8ff',
  faceTraits: Face | false = {},
  tasselColour: Colour = lighter(colour, 0.5),
  where: Placement = {},
): Group {
  // The sign of `x * y` turns opposite corners alike, so each ball points outwards along its
  // diagonal.
  const body = group([
    box(felt(colour), 2.7, 1.9, 1.1, { edgeRadius: 0.54 }),
    ...[-1, 1].flatMap((x) =>
      [-1, 1].map((y) =>
        ball(felt(colour), [0.5, 0.42, 0.3], { at: [x * 1.15, y * 0.75, 0], turn: [0, 0, x * y * 36] }),
      ),
    ),
  ]);
  // Only `false` leaves the face out; an empty object still draws the default one.
  return group(
    [
      body,
      faceTraits ? face(body, { size: 1.05, ...faceTraits }) : undefined,
      ...[-1, 1].flatMap((x) =>
        [-1, 1].map((y) => ball(felt(tasselColour), 0.24, { at: [x * 1.62, y * 1.08, 0] })),
      ),
    ],
    where,
  );
}
