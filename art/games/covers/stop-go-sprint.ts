import { figure } from '../../figure/figure.ts';
import { flag } from '../../props/things.ts';

import { chance } from '../../studio/chance.ts';
import type { Mood } from '../../studio/face.ts';
import { glow, gold, matte, metal, paint } from '../../studio/paint.ts';
import { ball, box, group, lathe, type Point, post, ring } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/** The watcher: a clockwork owl as tall as a house, its lamps for eyes on red. */
const owl = (where: { at: Point; turn?: Point; size: number }) =>
  group(
    [
      lathe(matte('#9a6238'), [
        [0, 0],
        [1.5, 0.1],
        [1.9, 1.2],
        [1.75, 2.8],
        [1.2, 3.5],
        [0, 3.6],
      ]),
      ball(matte('#c98a55'), [1.35, 1.5, 0.6], { at: [0, 1.55, 1.35] }),
      ...[0, 1, 2].flatMap((row) =>
        [-1, 0, 1].map((x) =>
          ball(matte('#a8703f'), [0.28, 0.2, 0.1], {
            at: [x * 0.62 + (row % 2 ? 0.3 : 0), 2.2 - row * 0.5, 1.9 - Math.abs(x) * 0.14],
          }),
        ),
      ),
      ball(matte('#a8693c'), [1.9, 1.35, 1.5], { at: [0, 4.3, 0.1] }),
      ...[-1, 1].flatMap((side) => [
        ring(gold(), 0.72, 0.17, { at: [side * 0.8, 4.4, 1.42] }),
        ball(glow('#ff2f2f', 1.1), [0.62, 0.62, 0.25], { at: [side * 0.8, 4.4, 1.36] }),
        ball('#5a0a14', [0.2, 0.3, 0.1], { at: [side * 0.78, 4.4, 1.62] }),
        post(matte('#8a5530'), 0.5, 0.08, 1.2, {
          at: [side * 1.25, 5.1, 0.1],
          turn: [0, 0, side * -26],
          round: 0.14,
        }),
        ball(matte('#84522f'), [0.42, 1.5, 0.9], { at: [side * 1.95, 1.9, 0.2], turn: [0, 0, side * 12] }),
        ...[-0.24, 0, 0.24].map((x) =>
          ball('#ffb52e', [0.16, 0.16, 0.34], { at: [side * 0.7 + x, 0.1, 1.7] }),
        ),
      ]),
      post(gold(), 0.26, 0.04, 0.6, { at: [0, 4.05, 1.5], turn: [118, 0, 0], round: 0.08 }),
      group(
        [
          ring(metal('#ffd77a'), 0.42, 0.15, { at: [0, 0.8, 0] }),
          ring(metal('#ffd77a'), 0.42, 0.15, { at: [0, -0.0, 0] }),
          post(metal('#ffd77a'), 0.13, 0.13, 0.9, { at: [0, 0.4, -0.1], turn: [0, 0, 90] }),
        ],
        { at: [2.5, 2.6, -0.4], turn: [0, 90, 0] },
      ),
    ],
    where,
  );

const jules = {
  colour: '#a8714e',
  hair: 'short',
  hairColour: '#2a1a1e',
  wears: 'bandana',
  wearsColour: '#ffffff',
  top: '#2fb86a',
  sleeves: 'long',
  legs: '#2fb86a',
  shoes: '#ffffff',
} as const;
const frozen = {
  leftFoot: [-0.15, 0, 0],
  rightFoot: [0.55, 0.75, -0.5],
  left: [-1.3, 1.7, 0.4],
  right: [1.3, 1, 0.3],
  lean: [0, 0, -8],
  nod: [0, 0, 8],
} as const;
const others = (places: readonly Point[], size: number) => {
  const any = chance('runners');
  return places.map((at, i) =>
    figure(
      {
        hair: any.pick(['short', 'spiky', 'bun', 'buns']),
        hairColour: any.pick(['#3b2a22', '#ffd56b', '#b5502f']),
        top: ['#ffd23f', '#5aa9ff', '#ff8ac4', '#a35cff'][i % 4],
        legs: '#3b3f55',
        pose: any.pick(['run', 'jump', 'throw', 'wave']),
        face: { mood: any.pick<Mood>(['scared', 'wow', 'strain']) },
      },
      { at, size, turn: [0, any(-24, 24), any(-8, 8)] },
    ),
  );
};
const field = () => [
  box(matte('#ecc98e'), 60, 1, 50, { at: [0, -1.6, -14] }),
  ...[-3, -7, -12].map((z) => box(paint('#ffffff'), 40, 0.06, 0.4, { at: [0, -1.07, z], round: 0.02 })),
];

export const cover: Cover = {
  landscape: () => ({
    view: { ...WIDE, at: [0.2, 2.3, 0], lens: 24.5 },
    things: [
      ...field(),
      owl({ at: [2.3, -1.1, -6], turn: [0, -10, 0], size: 1.35 }),
      ...others(
        [
          [-5.2, -1.1, -2.4],
          [5.4, -1.1, -1.6],
          [-2.6, -1.1, -5.4],
        ],
        0.82,
      ),
      figure(
        {
          ...jules,
          stance: frozen,
          face: { mood: 'scared', eyes: 'wide', mouth: 'flat', cheeks: '#ff6a5a', look: [1, 0.3] },
        },
        { at: [-1.6, -0.75, 0.8], turn: [0, 14, 0], size: 1.3 },
      ),
    ],
  }),
  portrait: () => ({
    view: TALL,
    things: [
      ...field(),
      owl({ at: [0, -0.9, -4], size: 1.5 }),
      flag('#ffd23f', { at: [-0.5, -1.1, -1.4], size: 0.85 }),
      ...others(
        [
          [-2.5, -1.1, 0],
          [2.6, -1.1, -0.4],
        ],
        0.75,
      ),
      figure(
        {
          ...jules,
          stance: frozen,
          face: { mood: 'scared', eyes: 'wide', mouth: 'flat', cheeks: '#ff6a5a', look: [0, 1] },
        },
        { at: [0.3, -0.9, 1.2], turn: [0, -8, 0], size: 1.05 },
      ),
    ],
  }),
};
