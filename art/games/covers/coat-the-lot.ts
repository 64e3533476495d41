/*
 * Paints a grey house coral in two scenes: a wide one with a single stripe across the wall, and a
 * tall one where the lower part is already covered. The house is built from its size and a set of
 * face traits, with windows behind the eyes. Stripes, drips and pots share the same coral, so they
 * read as one paint. Positions depend on each other: the lawn's top is at -1.1, the house stands
 * there, and its front is at z = -2, so wet paint must lie slightly nearer than that.
 */
import { figure } from '../../figure/figure.ts';
import { bush, tree } from '../../props/outdoors.ts';
import { splash } from '../../props/puffs.ts';
import { type Face, face } from '../../studio/face.ts';
import { gloss, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';
import { CORAL, paintRoller } from '../../props/paintRoller.ts';

/**
 * A grey house front with a face, standing at height 0. It has two windows, `eyeDistance` units from its
 * middle.
 */
const house = (width: number, height: number, faceTraits: Face, eyeDistance: number, at: Point) => {
  // The wall is built before the rest because face() needs it as well as the group below. Windows
  // sit at 0.7 of the height, on the front surface at z = 1. A caller's eyesCentre must match: a
  // height of 6 gives 4.2 and a height of 8 gives 5.6. Both covers also keep eyeDistance near 0.36
  // * size * eyeGap (2.5 * 2.05 * 0.36 = 1.85), so change these values together.
  const wall = group([
    box(matte('#a9b0bd'), width, height, 2, { at: [0, height / 2, 0], edgeRadius: 0.14 }),
    ...[-1, 1].map((side) =>
      group(
        [
          box('#ffffff', 1.75, 1.9, 0.3, { edgeRadius: 0.12 }),
          box(gloss('#cfefff'), 1.35, 1.5, 0.34, { edgeRadius: 0.1 }),
        ],
        { at: [side * eyeDistance, height * 0.7, 1] },
      ),
    ),
  ]);
  // The cheek colour comes before the spread, so faceTraits can replace it. The roof is a tapering
  // post with four sides, turned 45 degrees to line its flat sides up with the wall, and it starts
  // 0.1 below the wall's top edge.
  return group(
    [
      wall,
      face(wall, { cheeks: '#ff9a9a', ...faceTraits }),
      post(matte('#6a4bd8'), width * 0.76, 0.2, 3, {
        at: [0, height - 0.1, 0],
        sides: 4,
        turn: [0, 45, 0],
        size: [1, 1, 0.5],
        edgeRadius: 0.2,
      }),
    ],
    { at },
  );
};
/** A stripe of wet paint with drips. */
const stripe = (line: readonly Point[], thickness: number, drops: readonly Point[]) => [
  tube(gloss(CORAL), line, thickness, { flat: 0.16 }),
  ...drops.map(([x, y, z], i) =>
    group(
      [
        pill(gloss(CORAL), 0.15, 0.8 + (i % 3) * 0.4, { at: [0, -0.2, 0] }),
        ball(gloss(CORAL), 0.19, { at: [0, -0.55 - (i % 3) * 0.2, 0.02] }),
      ],
      { at: [x, y, z] },
    ),
  ),
];
/**
 * The paint surface is a thin disc at 0.86, slightly below the 0.9 height of the pot, and its
 * radius of 0.5 keeps it inside the wider rim. The flattened ball at the front is a run of paint
 * down the outside.
 */
const pot = (at: Point, size: number) =>
  group(
    [
      post(metal('#dfe6f2'), 0.5, 0.56, 0.9),
      post(gloss(CORAL), 0.5, 0.5, 0.08, { at: [0, 0.86, 0] }),
      ball(gloss(CORAL), [0.16, 0.4, 0.1], { at: [0.2, 0.6, 0.52] }),
    ],
    { at, size },
  );
/**
 * The lawn is 1 high and centred at -1.6, so its top is at -1.1, the height used for things that
 * stand on the ground. It is returned as a list so that covers can spread it.
 */
const garden = () => [box(matte('#7ccf6a'), 40, 1, 14, { at: [0, -1.6, 1] })];

export const cover: Cover = {
  // The stripe runs at z = -1.9, just in front of the wall at -2, and its drips at -1.75 lie in
  // front of the stripe. The splash shares x and z with the pot and sits at height 0, near the
  // pot's rim: -1.1 + 0.9 * 1.1 = -0.11.
  landscape: () => ({
    view: { ...WIDE, focus: { on: [4, 2, 3.4], blur: 0.1 } },
    things: [
      ...garden(),
      house(
        8.4,
        6,
        {
          eyes: 'wide',
          mouth: 'round',
          brows: 'up',
          eyesCentre: [0, 4.2],
          size: 2.5,
          eyeGap: 2.05,
          eyeSize: 0.9,
          mouthDistance: 1.4,
          lookDirection: [-0.4, -0.4],
        },
        1.85,
        [-1.9, -1.1, -3],
      ),
      ...stripe(
        [
          [-5, 0.7, -1.9],
          [-2, 0.85, -1.9],
          [1, 0.9, -1.9],
          [3, 1.1, -1.9],
        ],
        0.95,
        [
          [-2.4, 0, -1.75],
          [-1.3, 0.1, -1.75],
          [0.1, 0, -1.75],
          [1.2, 0.1, -1.75],
        ],
      ),
      tree('round', '#4fae5a', { at: [-6.4, -1.1, -2.4], size: 1.3 }),
      bush('#5fc06a', { at: [5.8, -1.1, -0.6], size: 1.4 }),
      paintRoller({ at: [1.7, 1.2, 1.4], turn: [0, -14, 74], size: 1.1 }),
      figure(
        {
          ...heroes.pia,
          pose: 'push',
          stance: { leftHand: [-0.85, 1.65, 0.6], rightHand: [-0.5, 1.25, 0.95], bodyTurn: [0, 0, 10] },
          face: { mood: 'laugh' },
        },
        { at: [4, -1.2, 2.2], turn: [0, -12, 0], size: 1.48 },
      ),
      pot([-3.2, -1.1, 1.6], 1.1),
      splash('p', CORAL, 0.8, { at: [-3.2, 0, 1.6] }),
    ],
  }),
  // The coral box is the painted part of the wall. It is 5.72 wide and 2.1 deep against the wall's
  // 5.6 and 2, so it encloses the wall instead of flickering in the same plane. It spans -1.1 to
  // 2, and the stripe at about 1.9 hides its upper edge. The figure and pot stand on a plank whose
  // top is near -0.07. The two poles are 9 long and centred at 4.3, so they come down to the plank
  // at -0.2.
  portrait: () => ({
    view: { ...TALL, focus: { on: [-0.6, 2.5, 2.2], blur: 0.16 } },
    things: [
      ...garden(),
      house(
        5.6,
        8,
        {
          eyes: 'wide',
          mouth: 'wavy',
          brows: 'up',
          eyesCentre: [0, 5.6],
          size: 2,
          eyeGap: 1.78,
          eyeSize: 1.05,
          mouthDistance: 1.6,
          lookDirection: [0, -1],
        },
        1.28,
        [0, -1.1, -3],
      ),
      box(gloss(CORAL), 5.72, 3.1, 2.1, { at: [0, 0.45, -3], edgeRadius: 0.14 }),
      ...stripe(
        [
          [-2.4, 1.9, -1.9],
          [0, 2, -1.9],
          [2.4, 1.9, -1.9],
        ],
        0.36,
        [
          [-1.9, 1.6, -1.7],
          [-0.8, 1.7, -1.7],
          [0.6, 1.6, -1.7],
          [1.8, 1.7, -1.7],
        ],
      ),
      box('#e0a860', 5, 0.26, 1.3, { at: [0.1, -0.2, 0.9], turn: [0, 0, 4], edgeRadius: 0.1 }),
      ...[-1, 1].map((side) => pill(matte('#8a6a4a'), 0.07, 9, { at: [side * 2.3, 4.3, 0.6] })),
      figure(
        {
          ...heroes.pia,
          pose: 'cheer',
          stance: { rightHand: [0.75, 2.2, 0.6], leftHand: [-1, 1.2, 0.5], headTurn: [-6, 0, 0] },
          face: { mood: 'glad', lookDirection: [0.4, 1] },
        },
        { at: [-0.6, -0.02, 1.1], turn: [0, 10, 0], size: 1.14 },
      ),
      paintRoller({ at: [0.75, 4.3, 1.2], turn: [0, 0, -10], size: 0.68 }),
      pot([1.7, 0, 1.2], 0.85),
    ],
  }),
};
