import type { Group } from 'three';
import { type Face, face } from '../studio/face.ts';
import { type Colour, felt, gloss, glow, lighter, matte, paint } from '../studio/paint.ts';
import { ball, group, type Point, ring, tube, type Placement } from '../studio/solids.ts';
import { bolt } from './shapes.ts';

/** A cloud with a face. Its radius is about one and a half units. */
export function cloudWithFace(
  colour: Colour = '#ffffff',
  faceTraits: Face = {},
  where: Placement = {},
): Group {
  const soft = felt(colour);
  const body = group([
    ball(soft, [1, 0.92, 0.8], { at: [0, 0.1, 0] }),
    ball(soft, [0.72, 0.62, 0.6], { at: [-0.95, -0.18, 0] }),
    ball(soft, [0.78, 0.68, 0.62], { at: [0.95, -0.14, 0] }),
    ball(soft, [0.55, 0.5, 0.5], { at: [0.55, 0.6, -0.1] }),
    ball(soft, [1.35, 0.42, 0.6], { at: [0, -0.5, 0] }),
  ]);
  return group([body, face(body, { eyesCentre: [0, 0.02], size: 1.05, ...faceTraits })], where);
}

/** A cloud with an angry face, and lightning below it. */
export const stormCloud = (colour = '#5b5488', where: Placement = {}): Group =>
  group(
    [
      bolt(gloss('#ffdf2e'), { at: [0.1, -1.35, -0.1], turn: [0, 0, -8], size: 1.05 }),
      cloudWithFace(colour, { mood: 'angry', eyes: 'white', cheeks: false }, { at: [0, 0.35, 0] }),
    ],
    where,
  );

/** A tornado with a face, about three units high around the origin. */
export function tornado(colour = '#9aa6c8', faceTraits: Face = {}, where: Placement = {}): Group {
  const body = group(
    [0, 1, 2, 3, 4, 5].map((i) =>
      ball(matte(i % 2 ? colour : lighter(colour, 0.3)), [0.32 + i * 0.25, 0.33, 0.32 + i * 0.2], {
        at: [Math.sin(i * 1.25) * 0.22, -1.35 + i * 0.5, 0],
        turn: [0, 0, Math.cos(i * 1.6) * 9],
      }),
    ),
  );
  return group([body, face(body, { eyesCentre: [0, 0.72], size: 1, ...faceTraits })], where);
}

/** An arch of colours, two units in radius, its feet at height 0. */
export function rainbow(
  colours: readonly string[] = ['#ff3d5e', '#ff9a1f', '#ffe02e', '#3fd06a', '#2f9bff', '#9a4dff'],
  where: Placement = {},
): Group {
  const bandWidth = 1.15 / colours.length;
  return group(
    colours.map((colour, i) => ring(gloss(colour), 1.9 - i * bandWidth, bandWidth * 0.62, { arc: 180 })),
    where,
  );
}

/** A whirlpool seen from above, with a radius of one and a half units. */
export function whirlpool(colour = '#5a2fd0', secondColour = '#ff7ae0', where: Placement = {}): Group {
  const spiralArm = (turn: number) =>
    group(
      [
        tube(
          glow(paint(turn % 240 ? colour : secondColour), 0.35),
          Array.from({ length: 8 }, (_, i): Point => {
            const [angle, reach] = [i * 0.42, 0.55 + i * 0.15];
            return [Math.cos(angle) * reach, Math.sin(angle) * reach, 0.12 - i * 0.03];
          }),
          [0.3, 0.34, 0.08],
        ),
      ],
      { turn: [0, 0, turn] },
    );
  return group(
    [...[0, 60, 120, 180, 240, 300].map(spiralArm), ball(matte('#120a24'), [0.78, 0.78, 0.4])],
    where,
  );
}
