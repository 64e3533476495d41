import { headOf } from '../../figure/figure.ts';
import { breakingWave } from '../../props/breakingWave.ts';
import { burger } from '../../props/food.ts';
import { rollerBrush, rideOnMachine, wheel } from '../../props/machines.ts';
import { raccoon } from '../../props/raccoon.ts';
import { bolt, star } from '../../props/shapes.ts';
import { crate } from '../../props/things.ts';
import { bucket } from '../../props/tools.ts';
import { gift, trophy } from '../../props/treasures.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, glow, gold, matte, metal, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, tube, type Placement } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

const GREASE = gloss('#8a5428');
/** A shiny puddle of grease. */
const puddle = (width: number, where: Placement = {}) =>
  group(
    [-0.75, 0, 0.75].map((x, i) =>
      ball(GREASE, [width * 0.42, 0.26, 0.62 + (i % 2) * 0.2], {
        at: [x * width * 0.72, (i % 2) * 0.05, (i % 2) * 0.2],
      }),
    ),
    where,
  );
const foam = (positions: readonly (readonly [number, number, number, number])[]) =>
  positions.map(([x, y, z, size]) => ball(gloss('#dff4ff'), size, { at: [x, y, z] }));
const fries = (where: Placement = {}) =>
  group(
    [
      ...[-0.6, -0.2, 0.2, 0.6].map((x, i) =>
        box(gloss('#ffcf33'), 0.36, 2, 0.36, {
          at: [x, 0.6 + (i % 2) * 0.3, (i % 2) * 0.24],
          turn: [0, 0, x * -10],
          edgeRadius: 0.08,
        }),
      ),
      post(gloss('#ff4b3a'), 0.72, 0.98, 1.5, {
        at: [0, -1.2, 0.1],
        size: [1, 1, 0.72],
        edgeRadius: 0.1,
      }),
    ],
    where,
  );

export const stickers: Stickers = {
  spill: () =>
    group([
      fries({ at: [-0.5, 0.25, 0], turn: [0, 0, -74], size: 1.15 }),
      puddle(2.6, { at: [0.35, -0.95, 0.3] }),
    ]),
  welcome: () =>
    group([
      gift(gloss('#2fb85a'), gold('#ffcf33'), { at: [0, 0.35, 0], turn: [8, -24, 0], size: 2.1 }),
      puddle(2.5, { at: [0, -0.95, 0.2] }),
      ...[-0.6, 0.15, 0.8].map((x, i) =>
        pill(GREASE, 0.2, 0.9 + (i % 2) * 0.4, { at: [x, -0.5, 1.15 - i * 0.1] }),
      ),
    ]),
  bucket: () =>
    group([
      group(
        [
          pill(matte('#e8a25c'), 0.16, 3.2, { at: [0, 1.2, 0] }),
          ...[-0.5, -0.17, 0.17, 0.5].map((x, i) =>
            tube(
              felt(i % 2 ? '#ffffff' : '#cfe4f8'),
              [
                [x * 0.4, -0.3, 0.1],
                [x, -0.9, 0.3],
                [x * 1.4, -1.4, 0.2],
              ],
              0.26,
            ),
          ),
        ],
        { at: [0.85, 0.55, 0.1], turn: [0, 0, -20] },
      ),
      bucket('#ffcf33', '#7fd0ff', { at: [-0.35, -0.85, 0.4], turn: [12, 0, 0], size: 1.35 }),
      ...[-0.95, 0.3].map((x) => ball(matte('#2b2638'), 0.3, { at: [x, -2.15, 0.6] })),
    ]),
  buffer: () =>
    group(
      [
        post(felt('#ffffff'), 1.55, 1.55, 0.34, { at: [0, -1.6, 0], edgeRadius: 0.15 }),
        post(gloss('#2f9fd0'), 1.45, 1.05, 0.75, { at: [0, -1.3, 0], edgeRadius: 0.24 }),
        box(gloss('#ffcf33'), 1, 0.75, 0.9, { at: [0, -0.3, 0], edgeRadius: 0.24 }),
        pill(metal('#dbe3f2'), 0.19, 2.6, { at: [-0.55, 0.85, 0], turn: [0, 0, 22] }),
        pill(matte('#2b2638'), 0.22, 1.5, { at: [-1, 2, 0], turn: [0, 0, 96] }),
        star(glow('#fff6b0', 0.4), { at: [1.5, -0.35, 0.6], size: 0.62 }),
      ],
      { turn: [12, -10, 0] },
    ),
  pipe: () =>
    group([
      tube(
        gloss('#2fb8a0'),
        [
          [-2, 1.3, 0],
          [-0.7, 1.3, 0],
          [0.2, 1.25, 0],
          [0.45, 0.5, 0],
        ],
        0.62,
      ),
      ring(gloss('#7fe0cc'), 0.62, 0.26, { at: [0.45, 0.2, 0], turn: [90, 0, 0] }),
      ring(gloss('#7fe0cc'), 0.62, 0.24, { at: [-1.5, 1.3, 0], turn: [0, 90, 0] }),
      tube(
        GREASE,
        [
          [0.45, 0.2, 0],
          [0.5, -0.6, 0.1],
          [0.45, -1.4, 0.2],
        ],
        [0.5, 0.55, 0.72],
      ),
      puddle(2.5, { at: [0.3, -1.75, 0.3] }),
    ]),
  mystery: () =>
    group([
      ...[-0.55, -0.1, 0.35].map((x, i) =>
        box(gloss('#ffcf33'), 0.36, 1.7, 0.36, {
          at: [x - 0.3, 1.35 + (i % 2) * 0.25, 0],
          turn: [0, 0, x * -12],
          edgeRadius: 0.08,
        }),
      ),
      ...foam([
        [0.55, 1.15, 0.2, 0.42],
        [1, 1.6, 0.1, 0.36],
        [0.75, 2.1, 0, 0.26],
      ]),
      box(matte('#d9a468'), 2.4, 2.7, 1.5, { at: [0, -0.5, 0], turn: [0, 0, 0], edgeRadius: 0.16 }),
      ...[-0.9, -0.3, 0.3, 0.9].map((x) =>
        box(matte('#e8b880'), 0.62, 0.5, 1.52, {
          at: [x, 0.9, 0],
          turn: [0, 0, 45],
          size: [0.72, 0.9, 1],
          edgeRadius: 0.08,
        }),
      ),
      ball('#ffffff', [0.34, 0.42, 0.16], { at: [-0.42, -0.35, 0.74] }),
      ball('#ffffff', [0.34, 0.42, 0.16], { at: [0.42, -0.35, 0.74] }),
      ...[-0.34, 0.5].map((x) => ball('#2b2440', [0.17, 0.21, 0.1], { at: [x, -0.3, 0.88] })),
    ]),
  raccoon: () =>
    group([
      raccoon({ lookDirection: [0.3, -0.7] }, '#c4b09c'),
      burger({ at: [0, -1.3, 0.9], turn: [8, 0, 5], size: 1.15 }),
      ...[-1.15, 1.15].map((x) => ball(felt('#3a3f58'), 0.34, { at: [x, -1.1, 1.15] })),
    ]),
  turbo: () =>
    group([
      group(
        [
          box(matte('#e8a25c'), 3.3, 0.7, 1.5, { at: [0, 0.35, 0], edgeRadius: 0.32 }),
          ...Array.from({ length: 18 }, (_, i) =>
            pill(felt(i % 2 ? '#ffffff' : '#ffcf33'), 0.24, 1.3, {
              at: [((i % 6) - 2.5) * 0.54, -0.4, (Math.floor(i / 6) - 1) * 0.44],
              turn: [0, 0, ((i % 6) - 2.5) * 4],
            }),
          ),
        ],
        { at: [-0.2, -0.7, 0], turn: [10, 24, 10] },
      ),
      bolt(undefined, { at: [0.75, 0.85, 1.1], turn: [0, 0, -8], size: 1.3 }),
    ]),
  forklift: () =>
    group(
      [
        box(gloss('#ff8a1f'), 2.1, 1.2, 1.5, { at: [-1.1, -0.7, 0], edgeRadius: 0.3 }),
        ...[-1.85, -0.35].map((x) => pill(matte('#3a3454'), 0.13, 2, { at: [x, 0.6, 0.5] })),
        box(gloss('#ff8a1f'), 2, 0.3, 1.5, { at: [-1.1, 1.55, 0], edgeRadius: 0.12 }),
        box(matte('#3a3454'), 0.34, 3.6, 1.1, { at: [0.2, 0.1, 0], edgeRadius: 0.12 }),
        ...[-0.4, 0.4].map((z) =>
          box(metal('#aab4cc'), 2, 0.22, 0.3, { at: [1.2, -0.9, z], edgeRadius: 0.08 }),
        ),
        group([crate('#d99a55')], { at: [1.25, -0.85, 0], size: 1.45 }),
        ball(GREASE, [0.7, 0.3, 0.6], { at: [1.25, 0.7, 0.1] }),
        pill(GREASE, 0.2, 1, { at: [1.05, 0.3, 0.75] }),
        ...[-1.85, -0.4].map((x) =>
          group([wheel(0.52, 0.5, '#ffd23f')], { at: [x, -1.35, 0.6], turn: [0, 90, 0] }),
        ),
      ],
      { turn: [6, -16, 0] },
    ),
  crew: () =>
    rideOnMachine(
      '#2fb85a',
      group([
        rollerBrush('#ffcf33', '#ffffff', 2.8, 0.5, { at: [0, 0.5, 2] }),
        ...foam([
          [-1.1, 0.2, 2.8, 0.5],
          [-0.3, 0.2, 2.95, 0.6],
          [0.5, 0.2, 2.95, 0.52],
          [1.2, 0.2, 2.8, 0.56],
        ]),
      ]),
      group([headOf({ ...heroes.greta, face: { mood: 'laugh' } })], { at: [0, 2, 0] }),
      { at: [0, -1.5, 0], turn: [12, 42, 0], size: 0.95 },
    ),
  melon: () => {
    const fruit = group([ball(striped(gloss('#2f9a44'), '#8fdc5f', 'columns', 0.36), [1.55, 1.35, 1.3])]);
    return group([
      ...[-1.7, -0.9, 0, 0.9, 1.7].map((x, i) =>
        ball(gloss(i % 2 ? '#ff5a6a' : '#ff3b50'), [0.62, 0.4 + (i % 2) * 0.2, 0.5], {
          at: [x, -1.4 + Math.abs(x) * 0.16, 0.5],
        }),
      ),
      group([fruit, face(fruit, { mood: 'scared', eyes: 'wide', size: 1.25, cheeks: false })], {
        at: [0, 0.2, 0],
        turn: [0, 0, -14],
      }),
    ]);
  },
  bots: () => {
    const body = group([box(gloss('#3f8fe8'), 2.1, 1.5, 1.5, { edgeRadius: 0.5 })]);
    return group([
      group(
        [body, face(body, { eyes: 'white', mouth: 'smile', cheeks: false, size: 1.1, eyesCentre: [0, 0.1] })],
        {
          at: [0, 0.35, 0],
        },
      ),
      ...[-0.95, 0, 0.95].map((x) =>
        ball(striped(felt('#ffcf33'), '#ffffff', 'rays', 7), [0.52, 0.4, 0.5], { at: [x, -0.8, 0.3] }),
      ),
      pill(metal(), 0.1, 0.7, { at: [0, 1.35, 0] }),
      ball(gloss('#ff6f61'), 0.26, { at: [0, 1.75, 0] }),
      ...foam([
        [-1.7, -1, 0.4, 0.42],
        [1.7, -0.95, 0.4, 0.5],
        [1.95, -0.3, 0.2, 0.28],
      ]),
    ]);
  },
  jail: () =>
    group([
      group([headOf({ ...heroes.greta, face: { mood: 'scared' } })], { at: [0.1, 0.35, -0.2] }),
      ...[-1.3, -0.65, 0, 0.65, 1.3].map((x) =>
        pill(metal('#e6edf8'), 0.11, 2, { at: [x, -0.1, 1.1], turn: [0, 0, x * -5] }),
      ),
      ...[0.85, -0.1, -1.05].map((y, i) =>
        pill(metal('#e6edf8'), 0.13, 3.1 - i * 0.2, { at: [0, y, 1.1], turn: [0, 0, 90] }),
      ),
      tube(
        gloss('#ff4b3a'),
        [
          [1.55, 0.85, 1],
          [2.15, 1.25, 0.9],
          [2.3, 1.65, 0.8],
        ],
        0.2,
      ),
      ...[-0.95, 0.95].map((x) =>
        group([wheel(0.38, 0.3, '#ffd23f')], { at: [x, -1.6, 1], turn: [0, 90, 0] }),
      ),
    ]),
  flood: () =>
    group([
      breakingWave('#a8692f', '#f4dcb4', { mood: 'angry', eyes: 'white', eyesCentre: [-0.5, -0.5] }),
      burger({ at: [0, 2.05, 0.5], turn: [10, 0, -16], size: 0.72 }),
    ]),
  inspector: () =>
    group(
      [
        box('#ffffff', 1.6, 1.9, 1, { at: [-0.1, 0.2, 0], edgeRadius: 0.42 }),
        ...[0.88, 0.42, -0.04, -0.5].map((y, i) =>
          pill('#ffffff', 0.29, 1.6 - i * 0.1, { at: [0.25, y + 0.05, 0.5], turn: [0, 0, 90] }),
        ),
        pill('#ffffff', 0.36, 2, { at: [-0.45, -1.3, 0.25], turn: [0, 0, -8] }),
        ball(GREASE, [0.42, 0.5, 0.42], { at: [-0.58, -2.05, 0.25] }),
        pill(GREASE, 0.14, 0.8, { at: [-0.42, -1.5, 0.55], turn: [0, 0, -8] }),
        post(gloss('#3a3f7a'), 0.85, 0.75, 0.95, {
          at: [-0.75, 0.25, 0],
          turn: [0, 0, 90],
          edgeRadius: 0.16,
        }),
      ],
      { turn: [0, 10, 0] },
    ),
  sweeper: () =>
    group(
      [
        box(gloss('#ffc21f'), 3, 1.7, 1.8, { at: [-0.4, 0.1, 0], edgeRadius: 0.34 }),
        box(gloss('#8fe0ff'), 0.9, 0.85, 1.5, { at: [0.85, 0.45, 0.05], edgeRadius: 0.2 }),
        ...[-1.2, 0.5].map((x) =>
          group([wheel(0.56, 0.5, '#ffffff')], { at: [x, -0.85, 0.75], turn: [0, 90, 0] }),
        ),
        post(striped(felt('#2fb85a'), '#ffffff', 'rays', 8), 1, 0.6, 0.6, {
          at: [1.75, -1.35, 0.6],
          edgeRadius: 0.12,
        }),
        pill(matte('#3a3454'), 0.17, 1.2, { at: [1.6, -0.6, 0.5], turn: [0, 0, 24] }),
        trophy(gold('#ffdf5a'), { at: [-0.7, 1.6, 0], size: 1.05 }),
      ],
      { turn: [8, -24, 0] },
    ),
};
