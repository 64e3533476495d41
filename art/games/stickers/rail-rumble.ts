import { headOf } from '../../figure/figure.ts';
import { cake } from '../../props/food.ts';
import { star } from '../../props/shapes.ts';
import { passengerWagon, steamEngine } from '../../props/steamTrain.ts';
import { bell } from '../../props/tools.ts';
import { crown } from '../../props/treasures.ts';
import type { Mood } from '../../studio/face.ts';
import { type Colour, felt, glass, gloss, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const PLUM = '#8a357a';
/** A railway seat, facing +z. */
const seat = (colour: string, trimColour: Colour, where: Placement = {}) =>
  group(
    [
      box(felt(colour), 2.3, 2.6, 0.8, { at: [0, 0.45, -0.5], edgeRadius: 0.4 }),
      box(felt(colour), 2.2, 0.75, 1.8, { at: [0, -0.85, 0.2], edgeRadius: 0.3 }),
      ...[-1.2, 1.2].map((x) => box(trimColour, 0.46, 0.95, 1.7, { at: [x, -0.55, 0.15], edgeRadius: 0.2 })),
      ...[-0.95, 0.95].map((x) => post(trimColour, 0.2, 0.16, 0.6, { at: [x, -1.7, 0.2] })),
    ],
    where,
  );
const passenger = (mood: Mood, where: Placement = {}) =>
  group([headOf({ hair: 'buns', hairColour: '#3fd0c0', face: { mood } })], where);

export const stickers: Stickers = {
  standard: () =>
    group(
      [
        box(gloss('#2f8f9a'), 3.2, 3, 0.6, { edgeRadius: 0.36 }),
        box(gloss('#bfe8f4'), 2.4, 2.2, 0.3, { at: [0, 0, 0.25], edgeRadius: 0.14 }),
        passenger('wow', { at: [0, -0.25, 0.45], size: [0.9, 0.9, 0.5] }),
        box(gold(), 3, 0.3, 0.5, { at: [0, -1.25, 0.4], edgeRadius: 0.12 }),
      ],
      { turn: [0, -18, 8] },
    ),
  comfort: () =>
    group(
      [
        seat('#e0703a', matte('#7a4a3a')),
        box(matte('#ffffff'), 1.3, 0.72, 0.2, { at: [0, 1.15, 0], edgeRadius: 0.08 }),
      ],
      { turn: [8, -24, 6] },
    ),
  business: () =>
    group(
      [
        post(matte('#a8603a'), 1.7, 1.7, 0.3, { at: [0, -0.9, 0], edgeRadius: 0.12 }),
        post(gold(), 0.26, 0.5, 1, { at: [0, -1.9, 0] }),
        cake('#ff8fb8', { at: [-0.55, -0.05, 0.1], size: 0.68 }),
        post(gloss('#3f8f5a'), 0.75, 0.36, 0.7, { at: [0.85, 0.75, -0.2], edgeRadius: 0.12 }),
        pill(gold(), 0.11, 1.5, { at: [0.85, 0.1, -0.2] }),
      ],
      { turn: [16, -8, -5] },
    ),
  first: () =>
    group(
      [-0.95, 0.95].map((x) =>
        group(
          [
            box(gloss('#ffd98a'), 1.4, 0.34, 3, { at: [0, -0.55, 0], edgeRadius: 0.16 }),
            ball(felt('#ffe9c4'), [0.62, 0.2, 1.2], { at: [0, -0.36, -0.3] }),
            ball(felt('#8a3f9a'), [0.8, 0.75, 0.95], { at: [0, -0.2, 0.75] }),
            ball(felt('#ffffff'), [0.82, 0.3, 0.3], { at: [0, 0.3, 0.05] }),
            star(gold(), { at: [0, 0.36, 1.42], turn: [-34, 0, 0], size: 0.42 }),
          ],
          { at: [x, 0, x * 0.5], turn: [0, x * 8, 0] },
        ),
      ),
      { turn: [34, -38, 0] },
    ),
  dome: () =>
    group(
      [
        box(gloss('#e0703a'), 3.4, 1.2, 1.9, { at: [0, -1, 0], edgeRadius: 0.28 }),
        passenger('laugh', { at: [0, 0.15, 0], size: 0.8 }),
        ball(glass('#a8e8ff', 0.28), [1.5, 1.5, 1.1], { at: [0, -0.25, 0] }),
        ring(gold(), 1.5, 0.13, { arc: 180, at: [0, -0.3, 0.2] }),
        box(gold(), 3.2, 0.26, 2, { at: [0, -0.4, 0], edgeRadius: 0.12 }),
        ...[-1, 1].map((x) => ring('#2b2638', 0.32, 0.16, { at: [x, -1.7, 0.9] })),
      ],
      { turn: [6, -16, 0] },
    ),
  royal: () =>
    group(
      [
        passengerWagon('#b8243f', [], { at: [0, -1.7, 0], turn: [0, 54, 0], size: 0.95 }),
        crown(gold(), gloss('#3f8fe0'), { at: [0, 1.25, 0], size: 1.05, turn: [8, 0, -6] }),
      ],
      { turn: [8, 0, 0] },
    ),
  cab: () =>
    group([
      steamEngine(PLUM, [0, 0], undefined, { at: [0.1, -1.7, 0], turn: [4, -30, 0], size: 0.78 }),
      bell(gold(), { at: [1.55, 1.2, 0.6], turn: [0, 0, -22], size: 0.72 }),
    ]),
};
