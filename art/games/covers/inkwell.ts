import { heart } from '../../props/shapes.ts';
import { type Face, face } from '../../studio/face.ts';
import { glow, gloss, gold, matte, skin } from '../../studio/paint.ts';
import { ball, box, group, lathe, type Point, post, slab, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

const VIOLET = '#8a55e8';
const light = {
  sun: [0.7, 0.8, 0.9] as Point,
  sunColour: '#ffc98a',
  sunPower: 2.1,
  sky: '#c98aa8',
  ground: '#8a3a3a',
  skyPower: 0.7,
  rim: '#ff9a4a',
  rimPower: 1.8,
};
/** A feather that writes, its nib at the origin. */
const quill = (colour: string, where: { at: Point; turn: Point }) =>
  group(
    [
      post(gold(), 0.09, 0.02, 0.4, { at: [0, 0.38, 0], turn: [180, 0, 0], round: 0.02 }),
      tube(
        '#fff6e0',
        [
          [0, 0.3, 0],
          [0.05, 1.2, 0],
          [0.3, 2.6, 0],
        ],
        0.06,
      ),
      slab(
        matte(colour),
        [
          [0, 0.9],
          [0.45, 1.3],
          [0.72, 2.1],
          [0.5, 2.9],
          [0.36, 3.1],
          [0.05, 2.6],
          [-0.28, 1.9],
          [-0.2, 1.2],
        ],
        0.16,
        { smooth: true },
      ),
    ],
    where,
  );
/** Blot: a round head over the rim of the well, and arms that end where the quills begin. */
const blot = (mood: Face, arms: readonly (readonly Point[])[], where: { at: Point; size: number }) => {
  const head = group([
    lathe(gloss(VIOLET), [
      [0, -0.4],
      [0.85, -0.3],
      [0.95, 0.1],
      [1.22, 0.75],
      [1.05, 1.65],
      [0, 2.1],
    ]),
  ]);
  return group(
    [
      lathe(gloss('#2b2d6a'), [
        [0, -2.2],
        [1.35, -2.15],
        [1.75, -1.5],
        [1.5, -0.75],
        [1.1, -0.45],
        [1.2, -0.2],
        [1.02, -0.15],
        [0.9, -0.4],
        [0, -0.5],
      ]),
      ball(gold(), [0.42, 0.42, 0.1], { at: [0, -1.4, 1.72] }),
      heart(gloss('#ff6f8a'), { at: [0, -1.4, 1.82], size: 0.2 }),
      head,
      face(head, { at: [0, 0.78], size: 1.18, ...mood }),
      ...[
        [-0.5, 1.7],
        [0.1, 1.85],
        [0.55, 1.55],
      ].map(([x = 0, y = 0], i) =>
        ball('#b48cff', [0.2 - i * 0.03, 0.13, 0.08], { at: [x, y, 0.62 - i * 0.1], turn: [-50, 0, 0] }),
      ),
      ...arms.map((line) => tube(gloss(VIOLET), line, [0.36, 0.27, 0.16])),
    ],
    where,
  );
};
const scrawl = (at: Point, wide: number, colour: string, seed: number) =>
  tube(
    matte(colour),
    Array.from({ length: 16 }, (_, i): Point => [
      (i / 15 - 0.5) * wide,
      Math.sin(i * 1.9 + seed) * 0.1 + (i % 4 === 0 ? 0.12 : 0),
      0,
    ]),
    0.05,
    { at, flat: 0.4 },
  );
/** An open book, its pages to +z, three units high. */
const book = (where: { at: Point; turn: Point; size: number }) =>
  group(
    [
      box(gloss('#a8324a'), 6.6, 4.4, 0.3, { at: [0, 0, -0.3], round: 0.12 }),
      ...[-1, 1].flatMap((side) => [
        box(skin('#fff3d6'), 3, 4, 0.36, { at: [side * 1.55, 0, 0], turn: [0, side * -7, 0], round: 0.12 }),
        ...[0, 1, 2, 3, 4].map((i) =>
          side < 0 || i < 3
            ? group(
                [
                  scrawl(
                    [0, 0, 0],
                    2 - ((i * 7) % 3) * 0.3,
                    ['#7a3ab8', '#c9304a', '#2b4a9a', '#c98a1f', '#2f8a5a'][i] ?? '',
                    i * 2 + side,
                  ),
                ],
                { at: [side * 1.55, 1.4 - i * 0.68, 0.22], turn: [0, side * -7, 0] },
              )
            : undefined,
        ),
      ]),
      heart(gloss('#ff3b5c'), { at: [-0.5, 0.72, 0.3], size: 0.2 }),
    ],
    where,
  );
const candle = (at: Point, size: number) =>
  group(
    [
      post(matte('#fff3d6'), 0.42, 0.38, 1.8),
      post(gold(), 0.9, 0.9, 0.2, { at: [0, -0.12, 0] }),
      ball(glow('#ffe27a', 1.6), [0.17, 0.38, 0.17], { at: [0, 2.3, 0] }),
      ball(glow('#ff9a3a', 0.9), [0.24, 0.3, 0.2], { at: [0, 2.12, -0.04] }),
    ],
    { at, size },
  );
const desk = () => [
  box(matte('#6a1830'), 40, 24, 0.6, { at: [0, 7, -6] }),
  ...Array.from({ length: 12 }, (_, i) =>
    ball(matte('#80223c'), [0.3, 0.5, 0.05], { at: [(i - 5.5) * 1.9, 4.4 + (i % 2) * 1.6, -5.68] }),
  ),
  box('#7a4a2c', 40, 1, 16, { at: [0, -1.6, 1], round: 0.2 }),
];

export const cover: Cover = {
  landscape: () => ({
    view: WIDE,
    light,
    halo: { at: [0.88, 0.7], colour: '#ffb04a', size: 0.4 },
    things: [
      ...desk(),
      book({ at: [2.7, 0.75, -0.6], turn: [-34, -14, 0], size: 1.06 }),
      candle([5.4, -1.1, -1.8], 1.3),
      blot(
        { mood: 'glad', look: [0.8, -0.3] },
        [
          [
            [0.7, -0.1, 0.5],
            [1.9, 0.6, 1.2],
            [2.9, 0.2, 1.5],
          ],
          [
            [0.8, 0, 0.1],
            [2, 1.5, 0.2],
            [3, 1.65, 0],
          ],
          [
            [-0.8, -0.1, 0.3],
            [-1.7, 0.5, 0.7],
            [-1.9, 1.6, 0.7],
          ],
          [
            [-0.6, -0.2, 0.7],
            [-1.5, -0.7, 1.4],
            [-2.3, -0.4, 1.5],
          ],
        ],
        { at: [-2.5, 1.5, 0.5], size: 1.22 },
      ),
      quill('#ffffff', { at: [1.1, 1.15, 2.2], turn: [0, 0, -16] }),
      quill('#ff8ab0', { at: [1.3, 3.1, 0.4], turn: [0, 0, -24] }),
      quill('#ffd23f', { at: [-4.8, 3.1, 1.2], turn: [0, 0, 14] }),
      heart(gloss('#ff3b5c'), { at: [0.5, 4.7, 0], size: 0.32, turn: [0, 0, 14] }),
    ],
  }),
  portrait: () => ({
    view: TALL,
    light,
    halo: { at: [0.16, 0.7], colour: '#ffb04a', size: 0.45 },
    things: [
      ...desk(),
      book({ at: [0.4, 4.7, -2.2], turn: [-8, 0, 2], size: 1.08 }),
      candle([-2.7, -1.1, -0.6], 1.25),
      blot(
        { mood: 'laugh', look: [0, 1] },
        [
          [
            [0.7, 0, 0.4],
            [1.9, 0.9, 0.8],
            [1.5, 2.7, 0.7],
          ],
          [
            [-0.7, 0, 0.4],
            [-1.8, 1.1, 0.8],
            [-1, 2.9, 0.5],
          ],
          [
            [0.6, -0.2, 0.7],
            [1.6, -0.9, 1.3],
            [2.1, -0.2, 1.5],
          ],
          [
            [-0.6, -0.2, 0.7],
            [-1.5, -1, 1.4],
            [-2, -0.5, 1.4],
          ],
        ],
        { at: [0.3, 1, 1.2], size: 1.12 },
      ),
      quill('#ffffff', { at: [1.9, 4.1, 1.5], turn: [0, 0, -20] }),
      quill('#ff8ab0', { at: [-0.85, 4.4, 1.3], turn: [0, 0, 16] }),
    ],
  }),
};
