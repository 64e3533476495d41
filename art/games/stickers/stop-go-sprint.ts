import { headOf } from '../../figure/figure.ts';
import { bananaSkin } from '../../props/bananaSkin.ts';
import { jetpack } from '../../props/jetpack.ts';
import { clockworkOwl } from '../../props/owl.ts';
import { bolt, shield, starOutline } from '../../props/shapes.ts';
import { sneaker } from '../../props/sneaker.ts';
import { rocket } from '../../props/things.ts';
import { snowflake } from '../../props/tools.ts';
import type { Mood } from '../../studio/face.ts';
import { felt, gloss, glow, matte, metal, paint } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, slab, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const jules = (mood: Mood, where: Placement = {}) =>
  group([headOf({ ...heroes.jules, face: { mood } })], where);

export const stickers: Stickers = {
  step: () =>
    group(
      [
        ball(gloss('#2fb86a'), [0.85, 1.15, 0.34], { at: [0, 0.75, 0] }),
        ball(gloss('#2fb86a'), [0.68, 0.72, 0.34], { at: [0.08, -1.2, 0] }),
        ...[0.2, 0.75, 1.3].map((y) =>
          pill(matte('#a8f0c4'), 0.13, 1, { at: [0, y, 0.32], turn: [0, 0, 90] }),
        ),
        pill(matte('#a8f0c4'), 0.13, 0.75, { at: [0.08, -1.2, 0.32], turn: [0, 0, 90] }),
      ],
      { turn: [-14, 0, -22] },
    ),
  sprint: () =>
    group([
      sneaker('#2f8bff', { at: [0.5, 0.1, 0], turn: [0, -18, -12], size: 1.1 }),
      ...[0.55, -0.05, -0.65].map((y, i) =>
        pill(gloss('#ffd21f'), 0.16, 1.5 - i * 0.15, { at: [-1.75 + i * 0.2, y - 0.1, 0], turn: [0, 0, 90] }),
      ),
    ]),
  banana: () =>
    group([
      bananaSkin({ at: [-0.1, -1.15, 0], turn: [10, 20, 0], size: 1.75 }),
      sneaker('#ffffff', { at: [0.9, 1.15, 0.4], turn: [0, -10, 42], size: 0.85 }),
    ]),
  shield: () =>
    group([
      jules('glad', { at: [0.1, 1.55, -0.6], turn: [0, 0, -8], size: 0.95 }),
      group(
        [
          shield(gloss('#ffffff'), { size: 1.6 }),
          shield(gloss('#2f8bff'), { at: [0, 0.02, 0.25], size: 1.28 }),
          snowflake('#ffffff', { at: [0, 0.15, 0.85], size: [0.74, 0.74, 1.4] }),
        ],
        { at: [-0.1, -0.85, 0.8], turn: [0, -14, 8] },
      ),
    ]),
  pie: () =>
    group([
      jules('dizzy', { at: [0, 0.25, 0], turn: [0, 0, 8] }),
      ball(felt('#fff8ec'), [0.72, 0.5, 0.4], { at: [0, -0.35, 1.05] }),
      ball(felt('#fff8ec'), [0.3, 0.42, 0.25], { at: [-0.5, -0.75, 0.95] }),
      ball(felt('#fff8ec'), [0.26, 0.5, 0.25], { at: [0.35, -0.9, 0.95] }),
      ball(felt('#fff8ec'), [0.42, 0.36, 0.3], { at: [0.5, 0.15, 1] }),
      group(
        [
          post(matte('#d99a52'), 0.85, 1.1, 0.42, { turn: [90, 0, 0], edgeRadius: 0.16 }),
          ball(felt('#fff8ec'), [0.88, 0.88, 0.42], { at: [0, 0, 0.22] }),
          ball(gloss('#ff2e4d'), 0.26, { at: [0, 0.05, 0.72] }),
        ],
        { at: [1.15, -1.35, 0.6], turn: [0, -30, -18], size: 0.8 },
      ),
    ]),
  rocket: () =>
    group([
      rocket('#2fb86a', { at: [-0.55, -0.5, -0.2], turn: [0, 0, 62], size: 1.05 }),
      jules('wow', { at: [0.75, 0.7, 0.4], turn: [0, 0, 18], size: 0.85 }),
    ]),
  searchlight: () =>
    group([
      slab(
        gloss('#ffe45a'),
        [
          [0.75, 1.55],
          [1.55, 0.75],
          [0.75, -1.95],
          [-1.95, -1.95],
          [-1.95, -0.4],
        ],
        0.5,
        { at: [0, 0, -0.6], edgeRadius: 0.2 },
      ),
      group(
        [
          post(gloss('#3a3f6a'), 1.05, 0.7, 1.25, { edgeRadius: 0.24 }),
          ring(metal('#dbe3f2'), 1, 0.2, { turn: [90, 0, 0] }),
          ball(glow('#fff8c8', 0.7), [0.9, 0.3, 0.9]),
        ],
        { at: [1.05, 1.05, 0.2], turn: [0, 0, -45] },
      ),
      group([headOf({ ...heroes.jules, face: { mood: 'scared' } })], { at: [-0.7, -0.85, 0.5], size: 0.92 }),
    ]),
  blackout: () =>
    group(
      [
        box(gloss('#f4f0ff'), 2.3, 3.1, 0.5, { edgeRadius: 0.3 }),
        box(matte('#5a4a8a'), 1.2, 1.9, 0.3, { at: [0, 0, 0.2], edgeRadius: 0.14 }),
        box(gloss('#2b2350'), 0.95, 1.05, 0.7, { at: [0, -0.36, 0.36], turn: [26, 0, 0], edgeRadius: 0.2 }),
        ball(gloss('#ff3d4f'), [0.16, 0.16, 0.1], { at: [0, 1.2, 0.25] }),
      ],
      { turn: [0, -22, -10] },
    ),
  jetpack: () =>
    group(
      [
        jetpack('#2fb86a', '#1f6a44', { at: [0, -0.5, -0.7], size: 1.05 }),
        jules('laugh', { at: [0, 0.85, 0.4], size: 0.95 }),
      ],
      { turn: [0, -14, -16] },
    ),
  flag: () =>
    group(
      [
        pill(gloss('#ffffff'), 0.17, 4, { at: [-1.35, 0, 0] }),
        ball(gloss('#ffd21f'), 0.32, { at: [-1.35, 2.05, 0] }),
        box(
          paint('#ffffff', { pattern: 'checks', patternColour: '#2b2440', patternSize: 0.5 }),
          2.8,
          1.9,
          0.3,
          {
            at: [0.15, 0.85, 0],
            edgeRadius: 0.1,
          },
        ),
      ],
      { turn: [0, -18, -10] },
    ),
  watcher: () => clockworkOwl({ at: [0, -2.7, 0], turn: [0, -14, 0] }),
  zap: () =>
    group(
      [
        slab(glow('#ff3d3d', 0.15), starOutline(9, 0.66), 0.4, { size: 1.9 }),
        bolt(gloss('#ffe02e'), { at: [0, 0, 0.4], turn: [0, 0, -10], size: 1.25 }),
      ],
      { turn: [0, -10, 6] },
    ),
};
