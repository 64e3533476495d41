/*
 * Builds the cover scenes of an ink blot in its inkwell, with quills, a candle and an open book on
 * a desk. Both covers use one warm light setup in place of whatever a cover gets without it. The
 * blot receives its limbs as lists of points in its own space, while the quills are placed in
 * scene coordinates where limbs end. The two therefore have to be adjusted together. The halo is
 * set on the side where the candle stands, and moves with it from one cover to the other.
 */
import { blotInInkwell } from '../../props/blot.ts';
import { quill } from '../../props/quill.ts';
import { heart } from '../../props/shapes.ts';
import { gloss, glow, gold, matte, skin } from '../../studio/paint.ts';
import { ball, box, group, type Point, post, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * `as Point` is needed because a plain array literal in an object would be typed as a list of
 * numbers of any length.
 */
export const light = {
  sun: [0.7, 0.8, 0.9] as Point,
  sunColour: '#ffc98a',
  sunPower: 2.1,
  sky: '#c98aa8',
  ground: '#8a3a3a',
  skyPower: 0.7,
  rim: '#ff9a4a',
  rimPower: 1.8,
};
/**
 * Sixteen points run from -0.5 to 0.5 of the width, so the line is centred on `at`. A sine wave
 * gives the wobble, and every fourth point is lifted by 0.12 like a tall letter. `seed` only
 * shifts the wave, so the same arguments give the same line.
 */
export const handwriting = (at: Point, width: number, colour: string, seed: number) =>
  tube(
    matte(colour),
    Array.from({ length: 16 }, (_, i): Point => [
      (i / 15 - 0.5) * width,
      Math.sin(i * 1.9 + seed) * 0.1 + (i % 4 === 0 ? 0.12 : 0),
      0,
    ]),
    0.05,
    { at, flat: 0.4 },
  );
/** An open book with names in it, three units high. Its pages face +z. */
export const writtenBook = (where: { at: Point; turn: Point; size: number }) =>
  group(
    [
      box(gloss('#a8324a'), 6.6, 4.4, 0.3, { at: [0, 0, -0.3], edgeRadius: 0.12 }),
      ...[-1, 1].flatMap((side) => [
        box(skin('#fff3d6'), 3, 4, 0.36, {
          at: [side * 1.55, 0, 0],
          turn: [0, side * -7, 0],
          edgeRadius: 0.12,
        }),
        ...[0, 1, 2, 3, 4].map((i) =>
          side < 0 || i < 3
            ? group(
                [
                  handwriting(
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
/**
 * The flame is two glowing balls. The orange one is lower and slightly further back, so the yellow
 * one stays visible in front of it.
 */
export const candle = (at: Point, size: number) =>
  group(
    [
      post(matte('#fff3d6'), 0.42, 0.38, 1.8),
      post(gold(), 0.9, 0.9, 0.2, { at: [0, -0.12, 0] }),
      ball(glow('#ffe27a', 1.6), [0.17, 0.38, 0.17], { at: [0, 2.3, 0] }),
      ball(glow('#ff9a3a', 0.9), [0.24, 0.3, 0.2], { at: [0, 2.12, -0.04] }),
    ],
    { at, size },
  );
/**
 * The spots alternate between y 4.4 and 6. At z -5.68 they lie just in front of the wall's face at
 * -5.7, so moving the wall means moving them.
 */
export const deskAndWall = () => [
  box(matte('#6a1830'), 40, 24, 0.6, { at: [0, 7, -6] }),
  ...Array.from({ length: 12 }, (_, i) =>
    ball(matte('#80223c'), [0.3, 0.5, 0.05], { at: [(i - 5.5) * 1.9, 4.4 + (i % 2) * 1.6, -5.68] }),
  ),
  box('#7a4a2c', 40, 1, 16, { at: [0, -1.6, 1], edgeRadius: 0.2 }),
];

export const cover: Cover = {
  // Three quills belong to the ends of the first three limbs. The first limb ends at 2.9, 0.2,
  // 1.5; times the size 1.22 and shifted by `at`, that is about x 1.04, y 1.74, z 2.33, close to
  // the white quill at 1.1, 1.15, 2.2.
  landscape: () => ({
    view: WIDE,
    light,
    halo: { at: [0.88, 0.7], colour: '#ffb04a', size: 0.4 },
    things: [
      ...deskAndWall(),
      writtenBook({ at: [2.7, 0.75, -0.6], turn: [-34, -14, 0], size: 1.06 }),
      candle([5.4, -1.1, -1.8], 1.3),
      blotInInkwell(
        { mood: 'glad', lookDirection: [0.8, -0.3] },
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
  // The first two limbs reach up to the quills at the book. The first ends at about x 1.98 and y
  // 4.02 in the scene, near the white quill at 1.9 and 4.1.
  portrait: () => ({
    view: TALL,
    light,
    halo: { at: [0.16, 0.7], colour: '#ffb04a', size: 0.45 },
    things: [
      ...deskAndWall(),
      writtenBook({ at: [0.4, 4.7, -2.2], turn: [-8, 0, 2], size: 1.08 }),
      candle([-2.7, -1.1, -0.6], 1.25),
      blotInInkwell(
        { mood: 'laugh', lookDirection: [0, 1] },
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
