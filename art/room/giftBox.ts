/*
 * Builds an open gift box and its lid as two separate lists, so that they can be moved
 * independently. Both are centred on the same vertical axis and share one ribbon paint, which
 * makes the bands line up when the lid is on.
 */
import type { Object3D } from 'three';
import { heart, star } from '../props/shapes.ts';
import { createRandom } from '../studio/random.ts';
import { felt, gloss, glow, gold, matte } from '../studio/paint.ts';
import { ball, box, group, tube } from '../studio/solids.ts';

const PINK = '#ff4f7f';
const ribbon = gold('#ffd34d');

/** An open box with paper and light inside, around its own centre. The lid belongs at height 0.62. */
export const giftBase = (): Object3D[] => {
  // One generator serves the 30 paper balls in a fixed order: colour, radius, then x, y and z. An
  // extra draw in between shifts the values of what follows.
  const random = createRandom('gift');
  const paper = ['#fff3c4', '#ffe08a', '#ffffff', '#ffc7dc'];
  // The glowing plate near the rim hides the empty inside, so the paper only has to cover the
  // plate.
  return [
    box(gloss(PINK), 2, 0.2, 2, { at: [0, -0.9, 0], edgeRadius: 0.08 }),
    ...[-1, 1].flatMap((side) => [
      box(gloss(PINK), 2, 1.5, 0.16, { at: [0, -0.2, side * 0.92], edgeRadius: 0.07 }),
      box(gloss(PINK), 0.16, 1.5, 2, { at: [side * 0.92, -0.2, 0], edgeRadius: 0.07 }),
      box(ribbon, 0.44, 1.5, 0.08, { at: [0, -0.22, side * 1], edgeRadius: 0.03 }),
      box(ribbon, 0.08, 1.5, 0.44, { at: [side * 1, -0.22, 0], edgeRadius: 0.03 }),
    ]),
    box(glow('#ffe9a0', 0.7), 1.7, 0.1, 1.7, { at: [0, 0.1, 0], edgeRadius: 0.04 }),
    ...Array.from({ length: 30 }, () =>
      ball(matte(random.pick(paper)), random(0.12, 0.2), {
        at: [random(-0.7, 0.7), random(0.1, 0.26), random(-0.7, 0.7)],
      }),
    ),
    star(gold('#ffcf3a'), { at: [-0.36, 0.5, -0.1], size: 0.38, turn: [-12, 0, 16] }),
    heart(gloss('#ff5f93'), { at: [0.42, 0.42, 0.1], size: 0.3, turn: [-12, 0, -14] }),
    star(gloss('#3ee6d6'), { at: [0.12, 0.5, -0.45], size: 0.28, turn: [-12, 0, -8] }),
  ];
};

/**
 * The ribbons are 0.06 longer and 0.05 higher than the lid, so they stand out on its sides and
 * top. The bow's loops start and end at the centre, where the knot covers their ends.
 */
export const giftLid = (): Object3D[] => [
  box(gloss('#ff6a93'), 2.3, 0.5, 2.3, { at: [0, 0.68, 0], edgeRadius: 0.13 }),
  box(ribbon, 0.46, 0.55, 2.36, { at: [0, 0.68, 0], edgeRadius: 0.07 }),
  box(ribbon, 2.36, 0.55, 0.46, { at: [0, 0.68, 0], edgeRadius: 0.07 }),
  ...[-1, 1].map((side) =>
    tube(
      felt(ribbon),
      [
        [0, 1.02, 0],
        [side * 0.62, 1.36, 0.1],
        [side * 0.86, 1.14, 0.16],
        [side * 0.55, 0.98, 0.14],
        [0, 1.02, 0.05],
      ],
      0.15,
    ),
  ),
  group([ball(ribbon, [0.24, 0.21, 0.22])], { at: [0, 1.06, 0.1] }),
];
