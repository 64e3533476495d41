import { headOf } from '../../figure/figure.ts';
import { colouredBalls } from '../../props/colouredBalls.ts';
import { rollerBrush, rideOnMachine } from '../../props/machines.ts';
import { arrow } from '../../props/shapes.ts';
import { barrel, crate } from '../../props/things.ts';
import { bucket } from '../../props/tools.ts';
import { felt, gloss, matte, metal, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, post, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

/** A part of a shelf with products on it. */
const shelf = (where: Placement = {}) =>
  group(
    [
      ...[-1.1, 0.35].map((y) => box(gloss('#ff4436'), 2.9, 0.3, 1.2, { at: [0, y, 0], edgeRadius: 0.1 })),
      ...[-1.35, 1.35].map((x) =>
        box(matte('#e4eaf0'), 0.26, 3.1, 1.1, { at: [x, 0, -0.1], edgeRadius: 0.1 }),
      ),
      post(striped(metal('#3f8fe0'), '#ffffff', 'rows', 0.5), 0.36, 0.36, 0.9, { at: [-0.7, -0.95, 0.1] }),
      box(gloss('#ffc21f'), 0.75, 1, 0.5, { at: [0.35, -0.45, 0.1], edgeRadius: 0.08 }),
      ball(gloss('#2fb86a'), 0.42, { at: [-0.6, 0.92, 0.1] }),
      post(gloss('#8a5cf0'), 0.34, 0.2, 0.95, { at: [0.45, 0.5, 0.1], edgeRadius: 0.1 }),
    ],
    where,
  );

export const stickers: Stickers = {
  spill: () =>
    group([
      bucket('#2f7fe8', undefined, { at: [0.85, 0.5, 0], turn: [10, 0, 70], size: 1.2 }),
      colouredBalls(
        [
          [-0.55, 0.65, 0.3],
          [-1.1, 0.05, 0.2],
          [-0.6, -0.6, 0.3],
          [-1.5, -0.8, 0.2],
          [-0.8, -1.4, 0.4],
        ],
        0.45,
      ),
    ]),
  crate: () =>
    group(
      [
        group([crate('#d99a55')], { at: [0, -1.9, 0], size: 1.95 }),
        colouredBalls(
          [
            [-0.6, 0.3, 0.3],
            [0.2, 0.3, 0.5],
            [0.75, 0.35, 0],
            [-0.2, 0.95, 0.2],
            [0.5, 0.95, 0.2],
          ],
          0.46,
        ),
      ],
      { turn: [10, -22, -5] },
    ),
  pallet: () =>
    group(
      [
        box(matte('#c98a4b'), 3.3, 0.3, 1.7, { at: [0, -0.9, 0], edgeRadius: 0.08 }),
        ...[-1.2, 0, 1.2].map((x) =>
          box(matte('#a8683a'), 0.5, 0.5, 1.7, { at: [x, -1.25, 0], edgeRadius: 0.08 }),
        ),
        ...(
          [
            [-0.85, 0, '#ff4436'],
            [0.85, 0, '#3f8fe0'],
            [-0.85, 1.35, '#ffc21f'],
            [0.85, 1.35, '#2fb86a'],
          ] as const
        ).map(([x, y, colour]) =>
          box(gloss(colour), 1.55, 1.25, 1.4, {
            at: [x, y - 0.1, 0],
            turn: [0, 0, y ? -5 : 0],
            edgeRadius: 0.14,
          }),
        ),
      ],
      { turn: [8, -20, -14] },
    ),
  mop: () =>
    group([
      pill(matte('#e8b070'), 0.18, 3, { at: [0.45, 0.75, 0], turn: [0, 0, -20] }),
      ...[-0.85, -0.42, 0, 0.42, 0.85].map((x, i) =>
        tube(
          felt(i % 2 ? '#ffffff' : '#d4e8ff'),
          [
            [-0.1, -0.55, 0.1],
            [x * 0.9 - 0.2, -1.15, 0.25],
            [x * 1.35 - 0.3, -1.75, 0.2],
          ],
          [0.3, 0.34, 0.26],
        ),
      ),
      ball(gloss('#ff4436'), [0.52, 0.3, 0.42], { at: [-0.08, -0.5, 0.1], turn: [0, 0, -20] }),
    ]),
  bagboy: () =>
    group([
      group(
        [
          headOf({
            colour: '#d99a6c',
            hair: 'short',
            hairColour: '#3b2a22',
            hat: 'cap',
            hatColour: '#ff3d3d',
            hatTrim: '#ffffff',
            face: { mood: 'strain' },
          }),
        ],
        { at: [0, 0.65, -0.2] },
      ),
      colouredBalls(
        [
          [-1, -0.7, 0.7],
          [-0.3, -0.85, 1],
          [0.45, -0.85, 1],
          [1.1, -0.7, 0.7],
          [0, -0.3, 1.1],
        ],
        0.46,
      ),
    ]),
  nightcrew: () =>
    group(
      [
        rideOnMachine(
          '#ff8a1f',
          rollerBrush('#2f7fe8', '#ffffff', 2.6, 0.55, { at: [0, 0.55, 2] }),
          undefined,
          {
            at: [0, -1.3, 0],
            size: 1.15,
          },
        ),
        ball(gloss('#8fd8ff'), [2, 0.2, 1.5], { at: [0, -1.25, 0.3] }),
      ],
      { turn: [14, -38, 0] },
    ),
  bigspill: () =>
    group([
      group([barrel('#9aa3b8')], { at: [-0.4, 0.6, 0], turn: [0, 0, -74], size: 1.75 }),
      colouredBalls(
        [
          [1.35, 0.5, 0.3],
          [1.05, -0.3, 0.5],
          [1.8, -0.35, 0.2],
          [0.3, -0.9, 0.6],
          [1.25, -1.15, 0.5],
          [2.1, -1.2, 0.2],
        ],
        0.48,
      ),
    ]),
  save: () =>
    group(
      [
        box(gloss('#ffffff'), 3.4, 0.75, 0.9, { at: [0, 1.5, 0], edgeRadius: 0.26 }),
        ...[0, 1, 2, 3, 4].map((i) =>
          box(metal(i % 2 ? '#c4cede' : '#a8b4cc'), 2.9, 0.52, 0.4, {
            at: [0, 0.95 - i * 0.52, 0],
            edgeRadius: 0.12,
          }),
        ),
        pill(gloss('#ff4436'), 0.2, 1.3, { at: [0, -1.2, 0.35], turn: [0, 0, 90] }),
      ],
      { turn: [0, -18, 6] },
    ),
  closing: () =>
    group(
      [
        tube(
          matte('#8a94a8'),
          [
            [-1, 0.7, 0],
            [0, 1.75, 0],
            [1, 0.7, 0],
          ],
          0.11,
        ),
        box(gloss('#ff4436'), 3.1, 1.9, 0.4, { at: [0, -0.2, 0], edgeRadius: 0.2 }),
        ball(gloss('#ffe27a'), [0.72, 0.72, 0.2], { at: [0, -0.2, 0.25] }),
        ball(gloss('#ff4436'), [0.66, 0.66, 0.22], { at: [0.34, 0, 0.32] }),
      ],
      { turn: [0, -16, -8] },
    ),
  aisledown: () =>
    group([
      shelf({ at: [-0.35, 0, 0], turn: [0, 18, 0], size: 0.95 }),
      arrow(gloss('#ff2f4a'), { at: [1.25, -0.6, 0.9], turn: [0, 0, 180], size: 0.95 }),
    ]),
  aisleup: () =>
    group([
      shelf({ at: [0.35, 0, 0], turn: [0, -18, 0], size: 0.95 }),
      arrow(gloss('#35c96a'), { at: [-1.25, 0.6, 0.9], size: 0.95 }),
    ]),
};
