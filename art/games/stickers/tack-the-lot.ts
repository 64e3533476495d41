import { headOf } from '../../figure/figure.ts';
import { bird } from '../../props/bird.ts';
import { clawHammer } from '../../props/clawHammer.ts';
import { clipboard } from '../../props/clipboard.ts';
import { wheel } from '../../props/machines.ts';
import { nail } from '../../props/nail.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { drop } from '../../props/shapes.ts';
import { crate } from '../../props/things.ts';
import { trophy } from '../../props/treasures.ts';
import { cloudWithFace } from '../../props/weather.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, type Placement } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

const WOOD = '#e4ad66';
const board = (width: number, where: Placement = {}) =>
  group(
    [
      box(matte(WOOD), width, 0.55, 1.7, { edgeRadius: 0.16 }),
      box(matte('#c98a45'), width * 0.96, 0.1, 0.12, { at: [0, 0.05, 0.84] }),
    ],
    where,
  );

export const stickers: Stickers = {
  toss: () =>
    group([
      group([crate('#e0a45a')], { at: [-1.2, 0.2, 0], turn: [0, 0, -112], size: 1.7 }),
      ...(
        [
          [0.9, 0.75, -76],
          [1.15, -0.1, -106],
          [0.75, -0.95, -88],
        ] as const
      ).map(([x, y, turn]) => nail(1.7, { at: [x - 0.4, y, 0.6], turn: [0, 0, turn], size: 0.72 })),
    ]),
  welcome: () =>
    nail(2.9, { at: [0, -1.5, 0], turn: [8, 0, -12], size: [1.7, 1.05, 1.7] }, { mood: 'laugh', size: 0.62 }),
  woodpecker: () => {
    const head = group([ball(felt('#f0303f'), [1, 0.95, 0.9])]);
    return group([
      group(
        [
          head,
          ball(felt('#ffffff'), [0.8, 0.55, 0.6], { at: [0, -0.45, 0.35] }),
          ...[0, 1, 2].map((i) =>
            ball(felt('#c81f34'), [0.24, 0.62, 0.24], {
              at: [0, 0.95 - i * 0.24, -0.1 - i * 0.4],
              turn: [-24 - i * 26, 0, 0],
            }),
          ),
          face(head, { mood: 'angry', mouth: 'none', size: 0.9, eyesCentre: [0, 0.15], cheeks: false }),
          post(gloss('#ffc21f'), 0.34, 0.08, 1.7, {
            at: [0, -0.1, 0.75],
            turn: [94, 0, 0],
            edgeRadius: 0.08,
          }),
        ],
        { at: [-0.9, 0.6, 0], turn: [0, 66, 0], size: 1.15 },
      ),
      nail(1.5, { at: [2.55, 0.35, 0.2], turn: [0, 0, 90], size: 0.72 }),
      box(matte(WOOD), 0.85, 3.2, 1.2, { at: [2.9, 0.2, -0.2], edgeRadius: 0.16 }),
      ball(felt('#2b3350'), [0.95, 1.05, 0.8], { at: [-1.3, -1.1, -0.2], turn: [0, 0, 20] }),
    ]);
  },
  beaver: () =>
    group([
      group(
        [
          headOf({ ...heroes.redBeaver, hat: undefined, face: { mood: 'glad' } }),
          ...[-0.13, 0.13].map((x) =>
            box('#ffffff', 0.24, 0.4, 0.14, { at: [x, -0.72, 1.02], edgeRadius: 0.05 }),
          ),
        ],
        { at: [-0.75, 0.15, -0.3], turn: [0, 12, 6], size: 1.15 },
      ),
      board(3.6, { at: [0.2, -1.75, 0.3] }),
      nail(0.55, { at: [0.85, -1.5, 0.7] }),
      group(
        [
          ball(matte('#7a4a2a'), [0.8, 1.35, 0.36]),
          ...[-0.6, -0.1, 0.4].map((y) =>
            pill(matte('#5d361d'), 0.08, 1.2, { at: [0, y, 0.33], turn: [0, 0, 72] }),
          ),
        ],
        { at: [1.45, 0.05, 0.8], turn: [0, -12, -28] },
      ),
    ]),
  nailgun: () =>
    group(
      [
        box(gloss('#ff8a1f'), 2.1, 1.5, 1.2, { at: [-0.4, 0.75, 0], edgeRadius: 0.45 }),
        box(matte('#2f2b44'), 0.95, 1.7, 0.85, {
          at: [-0.95, -0.65, 0],
          turn: [0, 0, -12],
          edgeRadius: 0.34,
        }),
        box(gloss('#ffd23f'), 0.95, 1.05, 0.95, { at: [0.75, 0.6, 0], edgeRadius: 0.24 }),
        box(gloss('#ffd23f'), 0.62, 1.5, 0.6, { at: [0.45, -0.45, 0], turn: [0, 0, -20], edgeRadius: 0.2 }),
        nail(1.5, { at: [2.75, 0.6, 0], turn: [0, 0, 90], size: [1, 1, 1] }),
      ],
      { turn: [0, -14, 10] },
    ),
  gull: () =>
    group([
      bird(
        '#93a8c8',
        {
          headColour: '#ffffff',
          bellyColour: '#ffffff',
          beakColour: '#ffa21f',
          wingDegrees: 30,
          hasClaws: true,
          face: { mood: 'sly' },
        },
        { at: [0, 0.6, 0] },
      ),
      nail(2.4, { at: [1.15, -1, 0.5], turn: [0, 0, 90], size: [0.8, 0.95, 0.8] }),
    ]),
  truck: () =>
    pickupTruck(
      '#14a3a8',
      { mood: 'glad' },
      group(
        [-0.62, 0, 0.62].map((x, i) =>
          nail(2.2 + (i % 2) * 0.5, { at: [x, -0.1, 0], turn: [0, 0, x * -12], size: 0.85 }),
        ),
      ),
      { at: [0, -1.7, 0], turn: [10, 44, 0], size: 0.84 },
    ),
  crew: () =>
    group(
      [
        pill(metal('#8f9ab8'), 1, 2.1, { at: [0, -0.75, 1.6], turn: [0, 0, 90] }),
        post(metal('#aab4cc'), 1.05, 1.05, 2, {
          at: [-1, -0.75, 1.6],
          turn: [0, 0, -90],
          edgeRadius: 0.14,
        }),
        box(gloss('#ffd23f'), 1.7, 1.1, 2.2, { at: [0, -0.1, -0.6], edgeRadius: 0.3 }),
        ...[-1, 1].map((side) => wheel(0.85, 0.5, '#ff5a2f', { at: [side * 0.95, -0.85, -1] })),
        ...[-1, 1].map((side) =>
          box(gloss('#ffd23f'), 0.24, 0.5, 2.2, { at: [side * 1.2, -0.55, 0.9], edgeRadius: 0.1 }),
        ),
        group([headOf({ ...heroes.kit, hatColour: '#ff5a2f', face: { mood: 'laugh' } })], {
          at: [0, 1.35, -0.6],
        }),
      ],
      { turn: [10, -46, 0] },
    ),
  randtool: () =>
    group([
      group(
        [
          post(matte('#4a5070'), 0.95, 1.1, 0.4, {
            turn: [90, 0, 0],
            at: [0, 0, -0.2],
            edgeRadius: 0.14,
          }),
          post(matte('#2b2640'), 0.92, 0.92, 0.2, { turn: [90, 0, 0], at: [0, 0, 0.12] }),
          pill(matte('#4a5070'), 0.2, 1.7, { at: [0, -1.7, 0] }),
        ],
        { at: [-0.95, 1.35, -0.3], turn: [0, 0, 14] },
      ),
      clawHammer('#2f8bff', { at: [0.95, 1.1, 0], turn: [0, 0, -14], size: 0.8 }),
      box(gloss('#ff3b3b'), 3.5, 1.7, 1.6, { at: [0, -1.25, 0.3], edgeRadius: 0.26 }),
      box(gloss('#c8242f'), 3.6, 0.36, 1.7, { at: [0, -0.5, 0.3], edgeRadius: 0.14 }),
      box(gold(), 0.75, 0.6, 0.3, { at: [0, -0.75, 1.1], edgeRadius: 0.12 }),
    ]),
  bots: () => {
    const body = group([box(gloss('#ff5a2f'), 1.9, 1.6, 1.4, { edgeRadius: 0.42 })]);
    return group([
      group(
        [body, face(body, { eyes: 'white', mouth: 'smile', cheeks: false, size: 1, eyesCentre: [0, 0.05] })],
        {
          at: [-0.4, 0, 0],
        },
      ),
      ...[-0.9, 0.1].map((x) => ball(matte('#2b2638'), 0.36, { at: [x, -1, 0.2] })),
      pill(metal(), 0.17, 1.3, { at: [0.95, 0.35, 0.2], turn: [0, 0, -50] }),
      clawHammer('#14a3a8', { at: [1.6, 1.5, 0.5], turn: [0, 0, -24], size: 0.62 }),
      nail(0.9, { at: [2.2, -1.35, 0.3], size: 0.85 }),
    ]);
  },
  storm: () =>
    group([
      cloudWithFace(
        '#6f86b8',
        { mood: 'angry', eyes: 'white', cheeks: false },
        { at: [0, 1.05, 0], size: 1.1 },
      ),
      ...[-0.95, 0, 0.95].map((x, i) =>
        drop(undefined, { at: [x, -0.55 - (i % 2) * 0.35, 0.2], turn: [0, 0, -8], size: 0.62 }),
      ),
      board(3.2, { at: [0, -1.95, 0], turn: [12, 0, 0] }),
      ...[-1.1, 1.1].map((x) => nail(0.9, { at: [x, -1.75, 0.5], turn: [0, 0, x * -8], size: 0.72 })),
    ]),
  bigpop: () =>
    group([
      board(3.7, { at: [0, -1.5, 0], turn: [14, 0, 0] }),
      nail(2.3, { at: [-1.2, -1.35, 0.2], turn: [0, 0, 12], size: 0.85 }, { mood: 'laugh', size: 0.55 }),
      nail(3, { at: [0, -1.35, 0.3], size: 0.95 }, { mood: 'laugh', size: 0.6 }),
      nail(2.3, { at: [1.2, -1.35, 0.2], turn: [0, 0, -12], size: 0.85 }, { mood: 'laugh', size: 0.55 }),
    ]),
  inspector: () =>
    group([
      clipboard('#14a3a8', { at: [-0.2, 0, 0], turn: [0, 0, 8] }),
      nail(2.3, { at: [0.55, -2.1, 0.7], turn: [0, 0, -34], size: 0.85 }),
    ]),
  bigroll: () =>
    group(
      [
        post(gold('#ffd02e'), 1.45, 1.45, 2.5, {
          at: [-1.25, -0.5, 0],
          turn: [0, 0, -90],
          edgeRadius: 0.22,
        }),
        ring(gold('#ffe88a'), 0.85, 0.17, { at: [1.28, -0.5, 0], turn: [0, 90, 0] }),
        pill(gloss('#ff5a2f'), 0.2, 3.3, { at: [0, -0.5, 0], turn: [0, 0, 90] }),
        trophy(gold('#ffdf5a'), { at: [0, 1.6, 0], size: 1.1 }),
      ],
      { turn: [8, -34, -4] },
    ),
};
