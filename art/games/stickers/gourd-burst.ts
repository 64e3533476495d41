import { headOf } from '../../figure/figure.ts';
import { BAND_COLOURS, gordoTheGourd } from '../../props/gourd.ts';
import { scissors } from '../../props/scissors.ts';
import { starOutline } from '../../props/shapes.ts';
import { crate, hammer } from '../../props/things.ts';
import type { Face } from '../../studio/face.ts';
import { type Colour, glow, gloss, gold, matte, metal, skin } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, slab, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const gordo = (faceTraits: Face, bands: number, where: Placement = {}) =>
  group(
    [
      gordoTheGourd(
        3.2,
        1.35,
        bands,
        faceTraits,
        [
          [-1.75, -0.3, 0.3],
          [1.75, -0.3, 0.3],
        ],
        { at: [0, 0, 0] },
      ),
    ],
    where,
  );
const band = (colour: Colour, where: Placement = {}, thickness = 0.24) => ring(colour, 1, thickness, where);

export const stickers: Stickers = {
  welcome: () =>
    group(
      [
        band(gloss('#ff4b7a'), { size: [1.5, 0.95, 1.2] }, 0.26),
        ...[-1, 1].map((side) =>
          group(
            [
              ball(skin('#ffcfa8'), [0.42, 0.5, 0.42]),
              ...[-0.16, 0.16].map((y) =>
                pill(skin('#ffcfa8'), 0.17, 0.7, { at: [side * -0.2, y, 0.36], turn: [0, 0, 90] }),
              ),
            ],
            { at: [side * 1.75, 0, 0.1] },
          ),
        ),
      ],
      { turn: [0, -10, 14] },
    ),
  handful: () =>
    group(
      [0, 1, 2].map((i) =>
        band(
          gloss(BAND_COLOURS[i] ?? ''),
          { at: [(i - 1) * 0.85, i === 1 ? 0.75 : -0.45, i * 0.25], turn: [i * 14, i * -16, 0] },
          0.22,
        ),
      ),
    ),
  fistful: () =>
    group([
      ...Array.from({ length: 8 }, (_, i) =>
        band(
          gloss(BAND_COLOURS[i % 5] ?? ''),
          {
            at: [Math.cos(i * 0.785) * 0.95, 0.75 + Math.sin(i * 0.785) * 0.62, -0.2 + (i % 3) * 0.2],
            turn: [i * 20, i * 34, 0],
            size: 0.72,
          },
          0.22,
        ),
      ),
      ball(skin('#ffcfa8'), [1, 0.9, 0.85], { at: [0, -0.85, 0.3] }),
      ...[-0.6, -0.2, 0.2, 0.6].map((x) => pill(skin('#ffcfa8'), 0.25, 0.9, { at: [x, -0.55, 1.05] })),
      post(gloss('#3b4a6a'), 0.75, 0.68, 0.7, { at: [0, -2.2, 0.2], edgeRadius: 0.16 }),
    ]),
  snip: () =>
    group([
      gordo({ mood: 'glad' }, 1, { at: [-0.55, 0.5, -0.6], size: 0.8 }),
      scissors('#8a5cf0', 24, { at: [0.95, -0.95, 1.1], turn: [0, 0, 32], size: 0.85 }),
    ]),
  giant: () =>
    group(
      [
        gordo({ mood: 'strain' }, 0),
        ring(gloss('#8a5cf0'), 1.02, 0.34, { at: [0, -0.15, 0], turn: [86, 0, 0], size: [1, 1, 1.7] }),
        box(gold(), 0.72, 0.8, 0.3, { at: [0, -0.15, 1.28], edgeRadius: 0.14 }),
      ],
      { turn: [0, -10, -6] },
    ),
  hardhat: () =>
    group(
      [
        headOf({
          hair: 'short',
          hairColour: '#6b3b2a',
          hat: 'hard',
          hatColour: '#ffe23f',
          face: { mood: 'scared', eyeSize: 1.15 },
        }),
      ],
      { turn: [0, -14, 8] },
    ),
  crate: () =>
    group([
      group([crate('#d99a55')], { at: [-0.55, 0.1, 0], turn: [0, 0, -48], size: 1.75 }),
      ...[0, 1, 2, 3, 4].map((i) =>
        band(
          gloss(BAND_COLOURS[i] ?? ''),
          { at: [1 + (i % 2) * 0.55, 0.1 - i * 0.5, 0.3 + i * 0.1], turn: [i * 30, i * 24, 0], size: 0.58 },
          0.26,
        ),
      ),
    ]),
  turbo: () =>
    group(
      [
        post(gloss('#2f8aa0'), 1.2, 1.1, 0.6, { at: [0, -2, 0], edgeRadius: 0.2 }),
        pill(metal('#dbe3f2'), 0.2, 3.7, { at: [0, 0, 0] }),
        ...Array.from({ length: 7 }, (_, i) =>
          ring(gloss(BAND_COLOURS[i % 5] ?? ''), 1.15 - Math.abs(i - 3) * 0.14, 0.25, {
            at: [0, -1.05 + i * 0.36, 0],
            turn: [86 + (i % 2) * 8, 0, 0],
          }),
        ),
        ball(gold(), 0.36, { at: [0, 1.9, 0] }),
      ],
      { turn: [10, 0, -14] },
    ),
  blaster: () =>
    group(
      [
        pill(gloss('#2f8aa0'), 0.5, 2.7, { at: [0, 0.3, 0], turn: [0, 0, 90] }),
        post(gloss('#ffe23f'), 0.75, 0.62, 0.75, {
          at: [1.05, 0.3, 0],
          turn: [0, 0, -90],
          edgeRadius: 0.2,
        }),
        box(matte('#3b4a6a'), 0.75, 1.5, 0.7, { at: [-0.75, -0.75, 0], turn: [0, 0, -14], edgeRadius: 0.24 }),
        band(gloss('#ff4b7a'), { at: [2.35, 0.45, 0.1], turn: [0, 40, 10], size: 0.62 }, 0.3),
        ring(gloss('#ffe23f'), 0.34, 0.13, { at: [0, -0.4, 0] }),
      ],
      { turn: [0, -18, 14] },
    ),
  mallet: () =>
    group([
      gordo({ mood: 'scared' }, 2, { at: [-0.65, -0.35, 0], turn: [0, 10, 10], size: 0.95 }),
      hammer('#2f8aa0', { at: [1.25, 1, 0.9], turn: [0, -20, 46], size: 1.05 }),
    ]),
  golden: () =>
    group(
      [
        band(gold('#ffd02e'), { size: 1.55 }, 0.3),
        ...(
          [
            [1.25, 1.25, 0.6],
            [-1.4, -0.85, 0.45],
          ] as const
        ).map(([x, y, size]) =>
          slab(glow('#fff3b0', 0.4), starOutline(4, 0.36), 0.3, { at: [x, y, 0.5], size }),
        ),
      ],
      { turn: [0, -28, 10] },
    ),
};
