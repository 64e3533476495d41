/*
 * Builds the things that a head wears on or around its face, in the head's own coordinates: the
 * origin is the head's centre and the radius is about one unit. Most parts are therefore placed at
 * a distance of about 1 from the origin. `headOf` in the figure module adds the result to the
 * head, and it treats the mask differently from the rest.
 */
import type { Group } from 'three';
import { type Colour, gloss, matte, metal, paint } from '../studio/paint.ts';
import { ball, box, group, pill, ring, tube } from '../studio/solids.ts';
import { onBothSides } from './heads.ts';

/** Glasses, masks and other things on a head's face. */
export type FaceAccessory = 'glasses' | 'shades' | 'mask' | 'patch' | 'goggles' | 'bandana' | 'headset';

export function faceAccessory(kind: FaceAccessory, colour: Colour): Group {
  const dark = gloss('#1d1830');
  switch (kind) {
    // Each ring is turned outwards by 20 degrees to follow the curve of the head. The short bar
    // across the middle joins the two.
    case 'glasses':
      return group([
        ...onBothSides((side) =>
          ring(colour, 0.27, 0.05, { at: [side * 0.36, 0, 0.94], turn: [0, side * 20, 0] }),
        ),
        pill(colour, 0.045, 0.2, { at: [0, 0.02, 1.02], turn: [0, 0, 90] }),
      ]);
    case 'shades':
      return group([
        ...onBothSides((side) =>
          box(dark, 0.6, 0.4, 0.14, {
            at: [side * 0.36, 0, 0.95],
            turn: [0, side * 20, 0],
            edgeRadius: 0.07,
          }),
        ),
        box(colour, 0.3, 0.1, 0.1, { at: [0, 0.12, 1.03] }),
      ]);
    // The band is a flattened ball around the whole head, and its half width of 1.035 lets it
    // stand out just beyond a radius of 1. `headOf` puts it into the skull, so that the face is
    // drawn on top of it.
    case 'mask':
      return group([ball(matte(colour), [1.035, 0.32, 0.97], { at: [0, 0.02, 0] })]);
    case 'patch':
      return group([
        ball(dark, [0.28, 0.28, 0.1], { at: [0.37, 0, 0.9], turn: [0, 20, 0] }),
        ring(dark, 1.0, 0.045, { turn: [82, 22, 0], at: [0, 0.12, 0] }),
      ]);
    // The goggles are pushed up to the forehead, at height 0.45, and tilted upwards by 20 degrees.
    // Rim and glass share one group, so they are placed and turned together.
    case 'goggles':
      return group([
        ring(matte(colour), 0.98, 0.09, { turn: [90, 0, 0], at: [0, 0.42, 0] }),
        ...onBothSides((side) =>
          group([ring(metal(), 0.25, 0.08), ball(gloss('#7fe0ff'), [0.23, 0.23, 0.1])], {
            at: [side * 0.32, 0.45, 0.88],
            turn: [-20, side * 20, 0],
          }),
        ),
      ]);
    case 'bandana':
      return group([
        ball(matte(colour), [1.04, 0.2, 0.98], { at: [0, 0.5, 0] }),
        ball(matte(colour), [0.3, 0.16, 0.1], { at: [1.05, 0.42, -0.4], turn: [0, 60, 30] }),
      ]);
    // The half ring passes over the top of the head and ends at the ear cups. The microphone's arm
    // starts at the right cup.
    case 'headset':
      return group([
        ring(paint('#f4f6fb'), 1.03, 0.09, { arc: 180 }),
        ...onBothSides((side) => [
          ball(paint('#f4f6fb'), [0.2, 0.36, 0.36], { at: [side * 1.03, -0.02, 0] }),
          ball(colour, [0.1, 0.2, 0.2], { at: [side * 1.17, -0.02, 0] }),
        ]),
        tube(
          paint('#f4f6fb'),
          [
            [1.05, -0.25, 0.1],
            [0.95, -0.55, 0.55],
            [0.5, -0.62, 0.9],
          ],
          0.05,
        ),
        ball(colour, 0.11, { at: [0.48, -0.62, 0.92] }),
      ]);
  }
}
