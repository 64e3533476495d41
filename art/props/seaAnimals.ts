import type { Group } from 'three';
import { type Face, face } from '../studio/face.ts';
import { type Colour, felt, gloss } from '../studio/paint.ts';
import { ball, group, type Point, tube, type Placement } from '../studio/solids.ts';

/** A seal that slides towards +z on its belly, about 3 long. Its belly is at height 0. */
export function seal(colour: Colour = gloss('#7d8ba6'), faceTraits: Face = {}, where: Placement = {}): Group {
  const head = group([
    ball(colour, [0.72, 0.66, 0.7]),
    ball('#e8edf6', [0.36, 0.24, 0.24], { at: [0, -0.18, 0.55] }),
  ]);
  const spine: Point[] = [
    [0, 1.15, 0.75],
    [0, 0.62, 0.25],
    [0, 0.45, -0.8],
    [0, 0.35, -1.9],
  ];
  return group(
    [
      tube(colour, spine, [0.6, 0.7, 0.62, 0.2]),
      group(
        [
          head,
          face(head, { size: 0.74, ...faceTraits }),
          ball('#2a2440', [0.1, 0.07, 0.07], { at: [0, -0.05, 0.8] }),
        ],
        { at: [0, 1.5, 0.95], turn: [-8, 0, 0] },
      ),
      ...[-1, 1].flatMap((side) => [
        ball(colour, [0.62, 0.12, 0.32], { at: [side * 0.85, 0.25, 0.5], turn: [0, side * 25, side * 16] }),
        ball(colour, [0.22, 0.1, 0.45], { at: [side * 0.24, 0.35, -2.15], turn: [0, side * 32, 0] }),
      ]),
    ],
    where,
  );
}

/** A fish one unit in radius, swimming towards +x. */
export function fish(
  colour: string,
  finColour: string,
  faceTraits: Face | false = {},
  where: Placement = {},
): Group {
  const body = group([ball(gloss(colour), [0.72, 0.72, 1], { at: [0, 0, 0] })]);
  return group(
    [
      group([body, faceTraits ? face(body, { size: 0.72, cheeks: false, ...faceTraits }) : undefined], {
        turn: [0, 62, 0],
      }),
      ...[-1, 1].map((side) =>
        ball(finColour, [0.45, 0.2, 0.1], { at: [-1.12, side * 0.26, 0], turn: [0, 0, side * -42] }),
      ),
      ball(finColour, [0.42, 0.32, 0.1], { at: [-0.15, 0.72, 0], turn: [0, 0, 24] }),
      ball(finColour, [0.28, 0.16, 0.08], { at: [-0.15, -0.15, 0.72], turn: [0, 30, -24] }),
    ],
    where,
  );
}

/** The traits with which `figure` draws a penguin instead of a person. */
export const penguinTraits = {
  colour: felt('#2f3a5f'),
  snout: 'beak',
  snoutColour: '#ff9a2f',
  body: 'round',
  bellyColour: felt('#ffffff'),
  shoeColour: '#ff9a2f',
} as const;

/**
 * The white front of a penguin, for the figure's `with`. Use it when the penguin is turned towards the
 * viewer.
 */
export const penguinFront = ball(felt('#ffffff'), [0.6, 0.62, 0.36], { at: [0, 0.86, 0.44] });
