/*
 * Builds three ready-made characters from simple solids: a ghost, a robot and a monster. Each
 * function first makes the part that carries the face as a group of its own, hands it to `face`
 * together with default features, and then joins it with the limbs and other parts under the
 * caller's placement. The caller's face traits are spread last, so they replace single defaults
 * and keep the others.
 */
import type { Group, Object3D } from 'three';
import { type Face, face } from '../studio/face.ts';
import { type Colour, darker, glass, glow, gloss, lighter, metal, paint } from '../studio/paint.ts';
import {
  ball,
  box,
  group,
  lathe,
  pill,
  type Point,
  post,
  ring,
  tube,
  type Placement,
} from '../studio/solids.ts';

/**
 * `lighter` and `darker` are given a plain colour string here, so a paint object is reduced to its
 * `colour` field first.
 */
const getCssColour = (colour: Colour) => (typeof colour === 'string' ? colour : colour.colour);

/** A ghost, 2.6 high, standing at height 0. By default it isn't transparent. */
export function ghost(
  colour: Colour = '#f4f2ff',
  faceTraits: Face = {},
  where: Placement & { isTransparent?: boolean } = {},
): Group {
  // The same material serves the body, the hem and the arms, so that they look like one piece of
  // cloth.
  const sheet = where.isTransparent ? glass(colour, 0.72) : paint(colour, { fuzz: 0.5 });
  const body = group([
    lathe(sheet, [
      [0.55, 0.3],
      [0.98, 0.28],
      [1.0, 0.8],
      [0.98, 1.5],
      [0.7, 2.25],
      [0, 2.6],
    ]),
    ...Array.from({ length: 8 }, (_, i) => {
      // The offset of 0.39 is about half of the step of 0.785 between two balls. The front, at
      // 1.57, therefore lies midway between the balls at 1.18 and 1.96, and the hem is symmetrical
      // from there.
      const angle = (i / 8) * Math.PI * 2 + 0.39;
      return ball(sheet, [0.4, 0.34, 0.4], { at: [Math.cos(angle) * 0.68, 0.3, Math.sin(angle) * 0.68] });
    }),
  ]);
  // The arms start at 0.85 from the middle, inside the body's radius of about 1 at this height, so
  // no gap shows at the shoulder.
  const arms = ([-1, 1] as const).map((side) =>
    tube(
      sheet,
      [
        [side * 0.85, 1.2, 0.2],
        [side * 1.25, 1.25, 0.45],
        [side * 1.45, 1.55, 0.55],
      ],
      [0.26, 0.22, 0.2],
    ),
  );
  return group(
    [body, ...arms, face(body, { eyesCentre: [0, 1.6], mood: 'wow', cheeks: '#ffb3d0', ...faceTraits })],
    where,
  );
}

/** A round robot on one wheel, 3.2 high, standing at height 0. */
export function robot(colour: Colour = '#5fb8ff', faceTraits: Face = {}, where: Placement = {}): Group {
  const steel = metal('#dfe5f2');
  // Wrap the screen in a group, so that the face can be placed in the robot's coordinates.
  const screen = group([box(gloss('#1d1838'), 1.5, 0.95, 0.5, { at: [0, 2.45, 0.55], edgeRadius: 0.22 })]);
  // The hand's position ends the tube and also places the ball, so both move together when it
  // changes.
  const arm = (side: number): Object3D[] => {
    const hand: Point = [side * 1.35, 1.0, 0.5];
    return [
      tube(steel, [[side * 0.75, 1.45, 0], [side * 1.25, 1.5, 0.2], hand], 0.11),
      ball(colour, 0.24, { at: hand }),
    ];
  };
  // The face is drawn on the screen alone and not on the whole head, which is why the screen is a
  // separate group.
  return group(
    [
      box(paint(colour), 2.05, 1.5, 1.45, { at: [0, 2.45, 0], edgeRadius: 0.42 }),
      screen,
      face(screen, {
        eyesCentre: [0, 2.52],
        size: 0.85,
        ink: glow('#7dfcff', 0.8),
        cheeks: false,
        ...faceTraits,
      }),
      pill(steel, 0.06, 0.6, { at: [0, 3.4, 0] }),
      ball(glow('#ff4d6d', 0.4), 0.17, { at: [0, 3.7, 0] }),
      ...([-1, 1] as const).map((side) =>
        post(steel, 0.28, 0.24, 0.24, { at: [side * 1, 2.45, 0], turn: [0, 0, side * -90] }),
      ),
      post(paint(lighter(getCssColour(colour), 0.35)), 0.55, 0.75, 1.05, {
        at: [0, 0.72, 0],
        edgeRadius: 0.22,
      }),
      ball(gloss('#ffd34d'), [0.2, 0.2, 0.1], { at: [0, 1.3, 0.68] }),
      ring('#2b2638', 0.34, 0.2, { at: [0, 0.52, 0], turn: [0, 90, 0] }),
      ball(darker(getCssColour(colour), 0.2), 0.2, { at: [0, 0.52, 0] }),
      ...arm(-1),
      ...arm(1),
    ],
    where,
  );
}

/** A furry monster with one eye, 2.4 high, standing at height 0. */
export function monster(colour: Colour = '#a04dff', faceTraits: Face = {}, where: Placement = {}): Group {
  const fur = paint(colour, { roughness: 0.9, lacquer: 0, fuzz: 0.9 });
  // The face needs only this smooth ball as its ground. The tufts, horns and limbs are added
  // outside the group.
  const body = group([ball(fur, [1.12, 1.08, 1], { at: [0, 1.3, 0] })]);
  // The tufts form an upright ring around the body's outline. Their centres are at 0.98 and 0.94,
  // inside the ball's radii of 1.12 and 1.08, so their roots are hidden. Each one is turned by its
  // angle less 90 degrees to point outwards: the tuft at the right gets -90, the one at the top,
  // with `i` = 4, gets 0.
  const tufts = Array.from({ length: 16 }, (_, i) => {
    const angle = (i / 16) * Math.PI * 2;
    return post(fur, 0.26, 0.04, 0.45, {
      at: [Math.cos(angle) * 0.98, 1.3 + Math.sin(angle) * 0.94, -0.1],
      turn: [0, 0, (angle * 180) / Math.PI - 90],
      edgeRadius: 0.05,
    });
  });
  return group(
    [
      body,
      ...tufts,
      ...([-1, 1] as const).flatMap((side) => [
        tube(
          '#fff1d6',
          [
            [side * 0.5, 2.15, 0],
            [side * 0.78, 2.5, 0],
            [side * 0.72, 2.85, 0],
          ],
          [0.2, 0.14, 0.04],
        ),
        ball(darker(getCssColour(colour), 0.2), [0.34, 0.2, 0.44], { at: [side * 0.48, 0.2, 0.3] }),
        tube(
          fur,
          [
            [side * 1, 1.2, 0.1],
            [side * 1.45, 1, 0.3],
            [side * 1.55, 0.62, 0.5],
          ],
          [0.17, 0.19],
        ),
      ]),
      face(body, {
        eyesCentre: [0, 1.45],
        size: 1.15,
        eyes: 'one',
        mouth: 'laugh',
        cheeks: false,
        mouthDistance: 1.35,
        ...faceTraits,
      }),
    ],
    where,
  );
}
