/*
 * Offers a raccoon's head and, as a separate piece, its tail, which share the default fur colour
 * and the same dark tone so that they match. The head is built in two steps: skull, mask patches
 * and muzzle become the base for `face`, then ears and nose are added around it.
 */
import type { Group } from 'three';
import { type Face, face } from '../studio/face.ts';
import { type Colour, felt } from '../studio/paint.ts';
import { ball, group, type Placement } from '../studio/solids.ts';

/** A raccoon's head with its black mask. The radius is one unit. */
export function raccoon(faceTraits: Face = {}, furColour: Colour = '#b4bccb', where: Placement = {}): Group {
  const dark = felt('#3a3f58');
  const head = group([
    ball(felt(furColour), [1.12, 0.95, 0.95]),
    ...[-1, 1].map((side) =>
      ball(dark, [0.5, 0.36, 0.3], { at: [side * 0.5, 0.06, 0.68], turn: [0, side * 26, side * -14] }),
    ),
    ball(felt('#ffffff'), [0.42, 0.32, 0.34], { at: [0, -0.38, 0.78] }),
  ]);
  // The default face has white eyes to show against the mask, and no mouth, brows or cheeks.
  // `faceTraits` comes last and can bring any of these back.
  return group(
    [
      head,
      ...[-1, 1].flatMap((side) => [
        ball(felt(furColour), [0.36, 0.42, 0.24], { at: [side * 0.72, 0.86, 0], turn: [0, 0, side * -24] }),
        ball(dark, [0.2, 0.25, 0.12], { at: [side * 0.72, 0.86, 0.18], turn: [0, 0, side * -24] }),
      ]),
      face(head, {
        eyes: 'white',
        mouth: 'none',
        brows: 'none',
        cheeks: false,
        eyesCentre: [0, 0.08],
        eyeGap: 1.25,
        ...faceTraits,
      }),
      ball('#2a1a2e', [0.17, 0.13, 0.12], { at: [0, -0.22, 1.1] }),
    ],
    where,
  );
}

/** A raccoon's tail with dark rings. It is two units long and grows upwards from the origin. */
export const ringedTail = (furColour: Colour = '#b4bccb', where: Placement = {}): Group =>
  group(
    [0, 1, 2, 3, 4].map((i) =>
      ball(felt(i % 2 ? '#3a3f58' : furColour), [0.46 - (i === 4 ? 0.12 : 0), 0.34, 0.4], {
        at: [Math.sin(i * 0.5) * 0.3, i * 0.44, 0],
      }),
    ),
    where,
  );
