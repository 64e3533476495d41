import { headOf } from '../../figure/figure.ts';
import { parachute } from '../../props/aircraft.ts';
import { heart } from '../../props/shapes.ts';
import { sneaker } from '../../props/sneaker.ts';
import { flame } from '../../props/things.ts';
import { bomb } from '../../props/treasures.ts';
import { glass, gloss, matte } from '../../studio/paint.ts';
import { box, group, type Point, ring, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const wood = ['#d9a05a', '#c58a45', '#e3b06c'] as const;
const plank = (i: number, where: Placement) =>
  box(matte(wood[i % 3] ?? wood[0]), 3.1, 0.42, 0.85, { edgeRadius: 0.12, ...where });
const pile = (positions: readonly (readonly [...Point, number])[], where: Placement = {}) =>
  group(
    positions.map(([x, y, z, turn], i) => plank(i, { at: [x, y, z], turn: [0, turn, 0] })),
    where,
  );

export const stickers: Stickers = {
  planks: () =>
    pile(
      [
        [0, -0.5, 0, 4],
        [0.1, -0.05, 0, -6],
        [-0.1, 0.4, 0, 10],
      ],
      { turn: [26, -24, 14] },
    ),
  boost: () =>
    group([
      flame({ at: [-1.1, -0.45, -0.1], turn: [0, 0, 104], size: [1.5, 2, 1.2] }),
      sneaker('#ff3b47', { turn: [0, -14, 14], size: 1.1, at: [0.35, 0.1, 0] }),
    ]),
  freeze: () =>
    group(
      [
        group([headOf({ ...heroes.blueBeaver, face: { mood: 'scared' } })], { size: 0.95, turn: [0, -6, 0] }),
        box(glass('#8fdcff', 0.42), 2.9, 2.5, 1.9, { at: [0, -0.1, 0], edgeRadius: 0.35 }),
        box('#ffffff', 0.9, 0.2, 0.1, { at: [-0.75, 0.85, 0.98], turn: [0, 0, 6], edgeRadius: 0.05 }),
      ],
      { turn: [4, -12, -8] },
    ),
  sabotage: () =>
    group([
      box(matte(wood[0]), 1.9, 0.45, 1.1, { at: [-1, -0.95, 0], turn: [0, 0, -24], edgeRadius: 0.12 }),
      box(matte(wood[1]), 1.9, 0.45, 1.1, { at: [1.05, -0.95, 0], turn: [0, 0, 28], edgeRadius: 0.12 }),
      bomb('#2f2a46', { at: [0, 0, 0.5], size: 1.2, turn: [0, 0, -8] }),
    ]),
  mega: () =>
    group(
      [
        parachute('#ffd23f', '#ff3b47', { at: [0, 0.1, 0], size: 0.92 }),
        pile(
          [
            [0, -1.3, 0, 0],
            [0, -0.88, 0, 0],
            [0, -0.46, 0, 0],
          ],
          { size: 0.92 },
        ),
        ...[-0.75, 0.75].map((x) =>
          ring(matte('#2d6cff'), 0.72, 0.13, { at: [x, -0.8, 0], turn: [0, 90, 0] }),
        ),
      ],
      { turn: [8, -16, 8] },
    ),
  cheer: () =>
    group([
      group([headOf({ ...heroes.redBeaver, face: { mood: 'laugh' } })], { turn: [0, -10, -8] }),
      heart(gloss('#ff6fa8'), { at: [1.05, -0.85, 0.9], size: 0.72, turn: [0, 0, 12] }),
    ]),
};
