import { headOf } from '../../figure/figure.ts';
import { helicopter } from '../../props/aircraft.ts';
import { hand } from '../../props/hand.ts';
import { wheel } from '../../props/machines.ts';
import { banknotes, moneySack, safe } from '../../props/money.ts';
import { raccoon, ringedTail } from '../../props/raccoon.ts';
import { coin, key } from '../../props/treasures.ts';

import { felt, gloss, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, slab, tube, type Placement } from '../../studio/solids.ts';
import { outlines, roundCorners } from '../../props/shapes.ts';
import type { Stickers } from '../Stickers.ts';

const bundles = (
  positions: readonly (readonly [number, number, number])[],
  size: number,
  where: Placement = {},
) =>
  group(
    positions.map(([x, y, turn], i) => banknotes({ at: [x, y, 0.1 * (i % 3)], turn: [14, 0, turn], size })),
    where,
  );

export const stickers: Stickers = {
  cashdrop: () =>
    group([
      moneySack('#e0ac66', coin(undefined, 'star', { at: [0, -0.1, 1], size: 0.62 }), {
        at: [-0.5, 0.75, 0],
        turn: [0, 0, 128],
        size: 1.2,
      }),
      bundles(
        [
          [0.75, -0.35, 20],
          [-0.2, -0.9, -14],
          [1.35, -1.05, -24],
          [0.45, -1.55, 8],
        ],
        1,
        { at: [0, 0, 0.7] },
      ),
    ]),
  bagman: () =>
    group([
      group(
        [
          headOf({
            colour: '#d99a6c',
            hat: 'fedora',
            hatColour: '#3b3560',
            hatTrim: '#14b3a8',
            wears: 'shades',
            wearsColour: '#2b2440',
            face: { mood: 'sly', eyes: 'dots' },
          }),
        ],
        { at: [-0.3, 0.85, -0.3] },
      ),
      bundles(
        [
          [-0.6, -0.3, 60],
          [0.2, -0.2, 90],
          [1, -0.3, 112],
        ],
        0.95,
        { at: [0, 0, 0.5] },
      ),
      pill(gloss('#14b3a8'), 0.85, 3.4, { at: [0.2, -1.15, 0.6], turn: [0, 0, 90] }),
      ...[-0.6, 1].map((x) => box('#ffd23f', 0.3, 1.4, 0.3, { at: [x, -1.15, 1.35], edgeRadius: 0.1 })),
    ]),
  deposit: () => {
    const pig = group([ball(gloss('#ff8fb8'), [1.45, 1.2, 1.15])]);
    return group([
      pig,
      ball(gloss('#ff6fa4'), [0.42, 0.34, 0.3], { at: [0.55, -0.05, 1.08], turn: [0, 26, 0] }),
      ...[0.42, 0.72].map((x) => ball('#a83a68', [0.07, 0.12, 0.06], { at: [x, -0.05, 1.38] })),
      ...[0.05, 1.02].map((x, i) => ball('#2b2440', [0.13, 0.17, 0.1], { at: [x, 0.38, 1.08 - i * 0.3] })),
      ...[-0.15, 0.95].map((x) =>
        post(gloss('#ff6fa4'), 0.34, 0.06, 0.6, { at: [x, 0.9, 0.4], turn: [0, 0, x > 0.5 ? -24 : 16] }),
      ),
      ...[-0.8, 0.7].map((x) => post(gloss('#ff8fb8'), 0.36, 0.36, 0.6, { at: [x, -1.5, 0.3] })),
      coin(undefined, 'star', { at: [-0.4, 1.75, 0.1], turn: [0, 24, 8], size: 0.8 }),
    ]);
  },
  cop: () =>
    group([
      headOf({
        colour: '#ffd0aa',
        hair: 'short',
        hairColour: '#7a4a2a',
        hat: 'police',
        hatColour: '#2f5fd0',
        hatTrim: gold(),
        face: { mood: 'angry', mouth: 'round' },
      }),
      group(
        [
          post(metal('#e6edf8'), 0.42, 0.42, 0.4, { turn: [90, 0, 0] }),
          box(metal('#e6edf8'), 0.9, 0.3, 0.4, { at: [-0.45, 0.25, 0.2], edgeRadius: 0.1 }),
        ],
        { at: [0.55, -0.95, 1.1], size: 1.1 },
      ),
    ]),
  truck: () =>
    group(
      [
        box(gloss('#6f8aa8'), 3.1, 2, 1.9, { at: [-0.6, 0.6, 0], edgeRadius: 0.28 }),
        box(gloss('#6f8aa8'), 1.5, 1.35, 1.8, { at: [1.45, 0.25, 0], edgeRadius: 0.34 }),
        box(gloss('#8fe0ff'), 0.95, 0.55, 0.2, { at: [1.5, 0.55, 0.86], edgeRadius: 0.08 }),
        box(gold(), 3.1, 0.3, 0.2, { at: [-0.6, -0.1, 0.92], edgeRadius: 0.08 }),
        coin(undefined, 'star', { at: [-0.7, 0.85, 1], size: 0.66 }),
        ...[-1.45, 1.25].map((x) =>
          group([wheel(0.95, 0.8, '#ffd23f')], { at: [x, -0.95, 0.75], turn: [0, -90, 0] }),
        ),
      ],
      { turn: [8, -24, 5] },
    ),
  crew: () =>
    group([
      group(
        [
          headOf({
            colour: '#a8714e',
            hair: 'beard',
            hairColour: '#4a2a1a',
            hat: 'hard',
            hatColour: '#ff8a1f',
            face: { mood: 'glad' },
          }),
          ball(gloss('#fff0a0'), [0.34, 0.34, 0.2], { at: [0, 0.82, 0.98] }),
        ],
        { at: [0, 0.3, 0] },
      ),
      ...[-1.35, -0.75, 0, 0.75, 1.35].map((x, i) =>
        ball(matte(i % 2 ? '#9a6a48' : '#7d5238'), [0.6, 0.48, 0.5], {
          at: [x, -1.15 + Math.abs(x) * 0.12, 0.85 - Math.abs(x) * 0.4],
        }),
      ),
      group(
        [
          pill(matte('#e8a25c'), 0.16, 2.6),
          tube(
            metal('#dbe3f2'),
            [
              [-1.05, 0.85, 0],
              [0, 1.25, 0],
              [1.05, 0.85, 0],
            ],
            [0.12, 0.27, 0.12],
          ),
        ],
        { at: [1.6, 0.35, 0.3], turn: [0, 0, -20] },
      ),
    ]),
  insideman: () =>
    group([
      hand('#ffffff', gloss('#2b3350'), { at: [-0.75, -0.55, 0], turn: [0, 0, -28], size: 0.95 }),
      key(undefined, { at: [0.85, 0.55, 0.8], turn: [0, 0, 152], size: 1.35 }),
    ]),
  swat: () =>
    group([
      group(
        [
          headOf({
            hat: 'hard',
            hatColour: '#2b3350',
            wears: 'bandana',
            wearsColour: '#2b3350',
            face: { mood: 'angry', eyes: 'wide' },
          }),
          ball(matte('#2b3350'), [0.95, 0.5, 0.85], { at: [0, -0.62, 0.2] }),
        ],
        { at: [-0.5, 1.15, 0] },
      ),
      group(
        [
          box(gloss('#2b3350'), 2.1, 2.7, 0.34, { edgeRadius: 0.16 }),
          box(gloss('#8fd0f0'), 1.4, 0.55, 0.2, { at: [0, 0.7, 0.16], edgeRadius: 0.08 }),
          slab(gold(), roundCorners(outlines.star, 0.12), 0.3, { at: [0, -0.4, 0.22], size: 0.6 }),
        ],
        { at: [0.5, -1.1, 1.1], turn: [0, -14, -6] },
      ),
    ]),
  restock: () =>
    safe(
      '#5f7391',
      bundles(
        [
          [-0.42, -0.65, 0],
          [0.42, -0.65, 0],
          [-0.42, -0.2, 0],
          [0.42, -0.2, 0],
          [-0.42, 0.25, 0],
          [0.42, 0.25, 0],
          [0, 0.7, 0],
        ],
        0.82,
        { at: [0, 0, 0.35] },
      ),
      { turn: [8, 18, 0] },
    ),
  seized: () =>
    group(
      [
        ...[-1, 1].map((side) =>
          group(
            [
              ring(metal('#e6edf8'), 0.95, 0.24),
              box(metal('#c4cede'), 0.75, 0.5, 0.6, { at: [side * -0.55, 0.85, 0], turn: [0, 0, side * 32] }),
            ],
            { at: [side * 1.25, -side * 0.5, 0], turn: [0, side * 16, 0] },
          ),
        ),
        banknotes({ at: [-1.25, 0.5, 0.1], turn: [10, 0, 62], size: 1.35 }),
        ...[-0.32, 0, 0.32].map((x, i) =>
          ring(metal('#aab4cc'), 0.2, 0.09, { at: [x, 0.62 - x * 0.4, 0], turn: [i % 2 ? 70 : 0, 0, -20] }),
        ),
      ],
      { turn: [0, 0, 10] },
    ),
  biglift: () =>
    group([
      helicopter('#ffc21f', { at: [0, 1.15, 0], turn: [0, -16, 5], size: 0.9 }),
      tube(
        matte('#2b2440'),
        [
          [0.3, 0.3, 0],
          [0.3, -0.5, 0],
        ],
        0.1,
      ),
      safe('#5f7391', undefined, { at: [0.3, -1.3, 0.4], turn: [0, 16, 6], size: 0.72 }),
    ]),
  raccoon: () =>
    group([
      ringedTail(undefined, { at: [1.1, -0.6, -0.5], turn: [0, 0, -28], size: 1.1 }),
      raccoon({ lookDirection: [0.5, -0.6] }),
      banknotes({ at: [-0.1, -1.1, 1], turn: [10, 0, 6], size: 1.45 }),
      ...[-1, 0.8].map((x) => ball(felt('#3a3f58'), 0.32, { at: [x, -1, 1.25] })),
    ]),
};
