import { headOf } from '../../figure/figure.ts';
import { boxingGlove } from '../../props/boxingGlove.ts';
import { breakingWave } from '../../props/breakingWave.ts';
import { duck } from '../../props/duck.ts';
import { wheel } from '../../props/machines.ts';
import { tree } from '../../props/outdoors.ts';
import { fish } from '../../props/seaAnimals.ts';
import { arrow, drop, heart } from '../../props/shapes.ts';
import { sponge } from '../../props/sponge.ts';
import { ladder } from '../../props/things.ts';
import { bucket } from '../../props/tools.ts';
import { bottle } from '../../props/treasures.ts';
import { cloudWithFace, whirlpool } from '../../props/weather.ts';
import { face, type Mood } from '../../studio/face.ts';
import { felt, gloss, gold, matte, metal, striped } from '../../studio/paint.ts';
import {
  ball,
  box,
  group,
  pill,
  type Point,
  post,
  ring,
  slab,
  tube,
  type Placement,
} from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

const WATER = gloss('#2fb8f0');
const gulp = (mood: Mood, where: Placement = {}) =>
  group([headOf({ ...heroes.gulp, face: { mood } })], where);
const straw = (line: readonly Point[], thickness = 0.24) =>
  tube(striped(gloss('#ff4f6d'), '#ffffff', 'rows', 0.5), line, thickness);
/** The pool, full to the rim. */
const pool = (where: Placement = {}) =>
  group(
    [
      post(gloss('#ffcf33'), 1.75, 1.9, 0.95, { at: [0, -0.5, 0], edgeRadius: 0.24 }),
      ring(gloss('#ff4f6d'), 1.8, 0.27, { at: [0, 0.4, 0], turn: [90, 0, 0] }),
      ball(WATER, [1.7, 0.3, 1.7], { at: [0, 0.4, 0] }),
    ],
    where,
  );

export const stickers: Stickers = {
  cloud: () =>
    group([
      cloudWithFace('#ffffff', { mood: 'happy' }, { at: [0, 1.2, 0] }),
      ...[-0.85, 0, 0.85].map((x, i) => drop(WATER, { at: [x, -0.2 - (i % 2) * 0.3, 0.2], size: 0.5 })),
      pool({ at: [0, -1.7, 0], turn: [14, 0, 0], size: 0.85 }),
    ]),
  welcome: () =>
    group(
      [
        bucket('#ffcf33', '#2fb8f0', { at: [0, 0, 0], size: 1.7 }),
        heart(undefined, { at: [0, -0.25, 1.4], size: 0.62 }),
        ...[-0.75, 0.1, 0.85].map((x, i) =>
          ball(WATER, [0.45, 0.42 + (i % 2) * 0.2, 0.45], { at: [x, 1.15, 0.5] }),
        ),
      ],
      { turn: [8, 0, -8] },
    ),
  pelican: () => {
    const head = group([ball(felt('#ffffff'), [0.95, 0.9, 0.85])]);
    return group([
      tube(
        felt('#ffffff'),
        [
          [-1.3, 0.75, 0],
          [-1.75, -0.5, 0],
          [-1.3, -1.8, 0],
        ],
        [0.6, 0.55, 0.8],
      ),
      ball(felt('#ffffff'), [1.45, 0.95, 1], { at: [-0.95, -2.05, -0.1] }),
      ball(felt('#c8d4e4'), [0.95, 0.6, 0.5], { at: [-0.75, -1.95, 0.65], turn: [0, 0, 12] }),
      group([head, face(head, { mood: 'happy', mouth: 'none', size: 0.85, eyesCentre: [0.15, 0.1] })], {
        at: [-1.05, 0.95, 0],
        turn: [0, 24, 0],
      }),
      ball(gloss('#ff9a2f'), [1.6, 0.95, 0.75], { at: [0.95, -0.05, 0.35], turn: [0, 0, -6] }),
      fish('#ff5f8a', '#ff8ab0', { mood: 'wow' }, { at: [0.85, 0.85, 0.4], turn: [0, 0, 62], size: 0.75 }),
      ball(WATER, [1.3, 0.3, 0.6], { at: [0.95, 0.5, 0.42], turn: [0, 0, -4] }),
      pill(gloss('#ffb52e'), 0.24, 3.2, { at: [1, 0.42, 0.95], turn: [0, 0, 86] }),
    ]);
  },
  coffee: () => {
    const cup = group([post(gloss('#b8743f'), 0.95, 1.25, 2.1, { at: [0, -1.7, 0], edgeRadius: 0.16 })]);
    return group(
      [
        cup,
        face(cup, { mood: 'glad', size: 1, eyesCentre: [0, -0.75] }),
        post(gloss('#f0d8b8'), 1.26, 1.34, 0.62, { at: [0, 0.35, 0], edgeRadius: 0.12 }),
        ...(
          [
            [-0.6, 1.05, 0.3, 14],
            [0.25, 1.1, 0.45, -18],
          ] as const
        ).map(([x, y, z, turn]) =>
          box(gloss('#d4f2ff'), 0.85, 0.85, 0.85, { at: [x, y, z], turn: [14, 20, turn], edgeRadius: 0.18 }),
        ),
        straw(
          [
            [0.55, 0.6, -0.3],
            [0.75, 2, -0.3],
            [1.5, 2.45, -0.3],
          ],
          0.2,
        ),
      ],
      { turn: [10, 0, -10] },
    );
  },
  camel: () => {
    const fur = felt('#e0aa62');
    const head = group([
      ball(fur, [0.85, 0.85, 0.8]),
      ball(felt('#f4d0a0'), [0.78, 0.52, 0.62], { at: [0, -0.55, 0.5] }),
    ]);
    return group([
      ball(fur, [1.5, 0.95, 0.9], { at: [-0.9, -1.25, -0.3] }),
      ...[-1.6, -0.5].map((x) => ball(fur, [0.55, 0.75, 0.6], { at: [x, -0.35, -0.3] })),
      tube(
        fur,
        [
          [0.3, -1.3, -0.1],
          [1, -0.7, 0],
          [1, 0.5, 0],
        ],
        [0.6, 0.46, 0.46],
      ),
      group(
        [
          head,
          face(head, { eyes: 'sleepy', mouth: 'none', eyesCentre: [0, 0.15], size: 0.8 }),
          ...[-0.22, 0.22].map((x) => ball('#8a5a34', [0.08, 0.11, 0.06], { at: [x, -0.42, 1.08] })),
          ...[-1, 1].map((side) =>
            ball(fur, [0.2, 0.36, 0.16], { at: [side * 0.75, 0.72, 0], turn: [0, 0, side * -34] }),
          ),
          ball(felt('#a8703a'), [0.42, 0.36, 0.4], { at: [0, 0.88, 0] }),
        ],
        { at: [1.05, 1.1, 0.2] },
      ),
      straw(
        [
          [1.1, 0.35, 1],
          [1.3, -0.6, 1.2],
          [1.9, -1.7, 1.1],
        ],
        0.18,
      ),
    ]);
  },
  firetruck: () =>
    group(
      [
        box(gloss('#f0303f'), 3.7, 1.3, 1.7, { at: [-0.2, -0.35, 0], edgeRadius: 0.3 }),
        box(gloss('#f0303f'), 1.3, 1.1, 1.7, { at: [1, 0.55, 0], edgeRadius: 0.28 }),
        box(gloss('#8fe0ff'), 0.85, 0.55, 0.2, { at: [1.05, 0.6, 0.82], edgeRadius: 0.08 }),
        box(gloss('#ffffff'), 3.72, 0.24, 0.2, { at: [-0.2, -0.45, 0.82], edgeRadius: 0.08 }),
        ball(gloss('#3fa8ff'), 0.28, { at: [1, 1.2, 0] }),
        ...[-1.3, 0.95].map((x) =>
          group([wheel(0.58, 0.5, '#ffffff')], { at: [x, -1, 0.72], turn: [0, 90, 0] }),
        ),
        ladder(2.9, gloss('#e6edf8'), { at: [0.55, 0.45, 0.3], turn: [0, 0, 70], size: 1 }),
        tube(
          WATER,
          [
            [-1.7, 1.35, 0.3],
            [-2.5, 1.7, 0.3],
            [-3.1, 0.9, 0.3],
            [-3.2, -0.6, 0.3],
          ],
          [0.2, 0.32, 0.36, 0.46],
        ),
      ],
      { turn: [6, 16, 0] },
    ),
  punch: () =>
    group([
      ball(gloss('#6a9cf5'), [1.35, 1.25, 1], { at: [0.85, -0.95, -0.2] }),
      ball(gloss('#bcd4ff'), [0.95, 0.95, 0.6], { at: [0.7, -1, 0.45] }),
      gulp('wow', { at: [0.85, 0.95, 0.1], turn: [0, -14, -6], size: 0.95 }),
      boxingGlove('#ff3b3b', 1.9, { at: [-0.9, -0.95, 1], turn: [0, 10, 6], size: 0.85 }),
      ...[
        [-0.55, 0.85],
        [-1.2, 1.25],
      ].map(([x = 0, y = 0], i) => drop(WATER, { at: [x, y, 0.8], turn: [0, 0, 60], size: 0.46 - i * 0.08 })),
    ]),
  crab: () => {
    const shell = group([ball(gloss('#ff4b3a'), [1.35, 0.95, 0.9])]);
    return group([
      group([shell, face(shell, { mood: 'sly', size: 1.05, eyesCentre: [0, 0.1], cheeks: false })], {
        at: [0, -0.6, 0],
      }),
      ...[-1, 1].flatMap((side) => [
        ...[0, 1, 2].map((i) =>
          tube(
            gloss('#e8382a'),
            [
              [side * 0.9, -0.9 - i * 0.2, 0],
              [side * (1.6 - i * 0.2), -0.95 - i * 0.25, 0.1],
              [side * (1.75 - i * 0.25), -1.5 - i * 0.2, 0.1],
            ],
            0.15,
          ),
        ),
        tube(
          gloss('#ff4b3a'),
          [
            [side * 1.1, -0.3, 0.1],
            [side * 1.65, 0.3, 0.2],
            [side * 1.35, 1, 0.3],
          ],
          0.24,
        ),
        ring(gloss('#ff4b3a'), 0.46, 0.26, {
          at: [side * 1.2, 1.45, 0.3],
          arc: 290,
          turn: [0, 0, side > 0 ? 160 : 90],
        }),
      ]),
      straw(
        [
          [-1.9, 1.75, 0.5],
          [0, 1.5, 0.55],
          [2, 1.4, 0.5],
        ],
        0.2,
      ),
    ]);
  },
  tanker: () =>
    group(
      [
        pill(gloss('#e6edf8'), 0.95, 3.4, { at: [0, 0.35, 0], turn: [0, 0, 90] }),
        post(gloss('#13c4c4'), 0.98, 0.98, 0.7, {
          at: [-0.35, 0.35, 0],
          turn: [0, 0, -90],
          edgeRadius: 0.05,
        }),
        ball(gloss('#13c4c4'), [0.4, 0.2, 0.4], { at: [0, 1.3, 0] }),
        box(matte('#3a3f5a'), 2.6, 0.3, 1.3, { at: [0, -0.65, 0], edgeRadius: 0.1 }),
        ...[-0.75, 0.75].map((x) =>
          group([wheel(0.52, 0.5, '#ffcf33')], { at: [x, -1, 0.62], turn: [0, 90, 0] }),
        ),
        ...[-1, 1].map((side) =>
          tube(
            WATER,
            [
              [side * 1.6, 0.5, 0.2],
              [side * 2.25, 0.35, 0.2],
              [side * 2.4, -0.6, 0.2],
              [side * 2.4, -1.45, 0.2],
            ],
            [0.3, 0.36, 0.36, 0.5],
          ),
        ),
      ],
      { turn: [6, -8, 0] },
    ),
  pump: () =>
    group([
      pool({ at: [-0.85, -1.3, 0.2], size: 0.85 }),
      post(gloss('#2fb86a'), 0.72, 0.8, 1.9, { at: [1.35, -1.9, 0], edgeRadius: 0.2 }),
      ball(gloss('#2fb86a'), 0.74, { at: [1.35, 0, 0] }),
      tube(
        gloss('#2f6dff'),
        [
          [1.35, 0.1, 0],
          [1.1, 1.5, 0.1],
          [0, 2, 0.2],
          [-0.8, 1.2, 0.3],
          [-0.85, -0.9, 0.3],
        ],
        0.34,
      ),
      arrow(gloss('#ff8a3d'), { at: [-0.85, 0.35, 0.95], size: 0.72 }),
    ]),
  jail: () =>
    group([
      gulp('sad', { at: [0, 0, -0.4], size: 1.2 }),
      ...[-1.35, -0.68, 0, 0.68, 1.35].map((x) => pill(metal('#8f9ab8'), 0.17, 3.4, { at: [x, -0.05, 1.3] })),
      ...[1.5, -1.6].map((y) => box(metal('#aab4cc'), 3.4, 0.42, 0.5, { at: [0, y, 1.3], edgeRadius: 0.14 })),
    ]),
  sponge: () =>
    group([
      sponge({ at: [0, 0.45, 0], turn: [10, -18, 8], size: 1.75 }),
      ...[-1.1, 0, 1.05].map((x, i) => drop(WATER, { at: [x, -1.2 - (i % 2) * 0.35, 0.5], size: 0.52 })),
    ]),
  bottle: () =>
    group(
      [
        bottle('#2fb86a', { at: [0, 0, 0.2], turn: [0, 0, -52], size: 1.5 }),
        ...[0, 180].flatMap((turn) => [
          group(
            [
              ring(gloss('#ffcf33'), 1.95, 0.22, { arc: 105 }),
              slab(
                gloss('#ffcf33'),
                [
                  [-0.62, 0],
                  [0.62, 0],
                  [0, 0.85],
                ],
                0.5,
                { at: [1.95, -0.05, 0], turn: [0, 0, 180], edgeRadius: 0.18 },
              ),
            ],
            { turn: [0, 0, turn + 80] },
          ),
        ]),
      ],
      { turn: [-14, 0, 0] },
    ),
  brimswell: () =>
    group(
      [
        pool({ size: [1, 1.35, 1] }),
        ball(WATER, [1.75, 0.85, 1.75], { at: [0, 0.6, 0] }),
        ...(
          [
            [-1.15, 1.5],
            [0.25, 1.95],
            [1.5, 1.2],
          ] as const
        ).flatMap(([x, z]) => [
          tube(
            WATER,
            [
              [x * 0.8, 0.8, z * 0.8],
              [x * 1.08, 0.35, z * 1.12],
              [x * 1.1, -0.9, z * 1.15],
            ],
            [0.5, 0.46, 0.4],
          ),
          ball(WATER, [0.85, 0.26, 0.6], { at: [x * 1.1, -1, z * 1.15] }),
        ]),
        duck('#ffd91f', { mood: 'scared' }, { at: [0, 1.25, 0], turn: [0, 24, 0], size: 1.15 }),
      ],
      { turn: [14, 0, 0] },
    ),
  tsunami: () =>
    group([
      breakingWave(
        '#13a8c4',
        '#ffffff',
        { mood: 'angry', eyes: 'white' },
        { at: [-0.4, 0.3, 0], size: 1.05 },
      ),
      tree('palm', '#3fae4a', { at: [1.6, -1.4, 0.7], turn: [0, 0, -24], size: 0.85 }),
    ]),
  plug: () =>
    group([
      group([whirlpool('#1d9fd8', '#8fe4ff')], { at: [0, -1.15, -0.4], turn: [-58, 0, 0], size: 1.25 }),
      post(gloss('#ff4f6d'), 0.72, 0.95, 0.75, {
        at: [-0.1, -0.55, 0.3],
        turn: [0, 0, -8],
        edgeRadius: 0.18,
      }),
      ring(gold(), 0.32, 0.14, { at: [0, 0.5, 0.3] }),
      ...[0, 1, 2, 3, 4].map((i) =>
        ball(gold(), 0.25, { at: [0.2 + i * 0.34, 0.95 + i * 0.36 - i * i * 0.03, 0.3] }),
      ),
    ]),
  straw: () =>
    group([
      straw(
        [
          [-0.9, -2.2, 0],
          [-0.2, 0, 0],
          [0.25, 1.3, 0],
          [1.5, 1.7, 0],
        ],
        0.42,
      ),
    ]),
};
