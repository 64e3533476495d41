import { headOf } from '../../figure/figure.ts';
import { levelArrows } from '../../props/signs.ts';
import { hand } from '../../props/hand.ts';
import { jackInTheBox } from '../../props/jackInTheBox.ts';
import { jesterCap } from '../../props/jester.ts';
import { pillow } from '../../props/pillow.ts';
import { arrow } from '../../props/shapes.ts';
import { drum } from '../../props/tools.ts';
import { balloon } from '../../props/treasures.ts';
import type { Mood } from '../../studio/face.ts';
import { gloss, glow, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, slab, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const nico = (mood: Mood, where: Placement = {}) =>
  group([headOf({ ...heroes.nico, face: { mood } })], where);
const sleeper = (left: string, right: string, where: Placement = {}, mood: Mood = 'sleepy') =>
  group(
    [
      headOf({ colour: '#ffdcc4', snout: 'button', snoutColour: '#ff3b4d', face: { mood, eyeSize: 1.1 } }),
      group([jesterCap(left, right)], { at: [0, -2.22, 0] }),
    ],
    where,
  );
const glove = (where: Placement) => hand('#ffffff', gloss('#7a2450'), where);

export const stickers: Stickers = {
  skip: () =>
    group([
      sleeper('#7a4bd8', '#ffd21f', { at: [0, -1.2, 0], turn: [0, 0, 6], size: 0.85 }),
      ring(gloss('#ff8a1f'), 2, 0.2, { at: [0, -0.7, -0.4], arc: 150, turn: [0, 0, 22] }),
      slab(
        gloss('#ff8a1f'),
        [
          [-0.6, 0],
          [0.6, 0],
          [0, 0.8],
        ],
        0.5,
        { at: [1.85, 0.1, -0.4], turn: [0, 0, 196], edgeRadius: 0.16 },
      ),
      nico('glad', { at: [0, 1.55, 0.3], turn: [0, 0, -10], size: 0.72 }),
    ]),
  balloon: () =>
    group([
      balloon('#ff4b6a', { at: [0, 1.35, -0.1], size: 1.35 }),
      nico('glad', { at: [0.05, -0.95, 0.2], turn: [0, -8, 12], size: 0.85 }),
    ]),
  push: () =>
    group([
      glove({ at: [-1.15, 0.1, 0.3], turn: [0, 34, -80], size: 0.9 }),
      nico('scared', { at: [1.05, 0, 0], turn: [0, -14, -20], size: 0.9 }),
    ]),
  stop: () =>
    group(
      [
        post(gloss('#ff3b4d'), 1.9, 1.9, 0.5, {
          at: [0, 0, -0.4],
          turn: [90, 0, 0],
          sides: 8,
          edgeRadius: 0.1,
        }),
        post(gloss('#ffffff'), 1.65, 1.65, 0.4, {
          at: [0, 0, -0.25],
          turn: [90, 0, 0],
          sides: 8,
          edgeRadius: 0.08,
        }),
        post(gloss('#ff3b4d'), 1.5, 1.5, 0.4, {
          at: [0, 0, -0.18],
          turn: [90, 0, 0],
          sides: 8,
          edgeRadius: 0.08,
        }),
        hand('#ffffff', undefined, { at: [0, -0.25, 0.5], size: 0.75 }),
      ],
      { turn: [0, -18, 8] },
    ),
  up1: () =>
    group([
      sleeper('#2fb6a8', '#ff8a3d', { at: [-0.55, -0.5, 0], turn: [0, 8, 8], size: 0.95 }),
      arrow(gloss('#ff8a1f'), { at: [1.25, 0.85, 0.5], size: 1.05 }),
    ]),
  down1: () =>
    group([
      nico('scared', { at: [-0.55, 0.35, 0], turn: [0, 8, -14], size: 0.95 }),
      arrow(gloss('#ff2f4a'), { at: [1.25, -0.6, 0.5], turn: [0, 0, 180], size: 1.05 }),
    ]),
  pushtoggle: () =>
    group(
      [
        glove({ at: [0, 0.1, -0.2], size: 0.9 }),
        ring(gloss('#ff2f3f'), 1.75, 0.27, { at: [0, 0.25, 0.5] }),
        pill(gloss('#ff2f3f'), 0.27, 3.6, { at: [0, 0.25, 0.6], turn: [0, 0, 45] }),
      ],
      { turn: [0, -14, -6] },
    ),
  save: () => pillow('#8f7af0', { mood: 'happy' }, '#ffd21f', { turn: [0, -18, -14] }),
  jack: () =>
    group(
      [
        jackInTheBox({ at: [0, -1.7, 0], size: 1.15 }),
        sleeper('#ff4b6a', '#3fd0a0', { at: [0, 1.35, 0.2], size: 0.85 }, 'laugh'),
      ],
      { turn: [6, -20, -6] },
    ),
  down5: () =>
    group(
      [
        box(matte('#a8683a'), 3.5, 0.4, 2.1, { at: [0, -0.9, 0], edgeRadius: 0.12 }),
        box(matte('#1d1024'), 2.2, 0.3, 1.3, { at: [0, -0.78, 0.1], edgeRadius: 0.08 }),
        box(matte('#c98a4b'), 2.2, 0.24, 1.3, { at: [0, -0.1, -0.95], turn: [66, 0, 0], edgeRadius: 0.1 }),
        ball(glow('#ffd56b', 0.35), [0.42, 0.52, 0.42], { at: [0, -0.3, 0.4] }),
        levelArrows('down', ['#ffd21f', '#ffd21f'], { at: [0, 1.35, 0.4], size: 0.9 }),
      ],
      { turn: [26, -8, 6] },
    ),
  reset: () =>
    group(
      [
        drum('#ff3d5e', { at: [0, -0.35, 0], size: 1.45 }),
        ...[-1, 1].map((side) =>
          group(
            [
              pill(matte('#e8b070'), 0.14, 2.1, { at: [0, 0.4, 0] }),
              ball('#fff4dc', 0.3, { at: [0, -0.62, 0] }),
            ],
            { at: [side * 0.85, 1.35, 0.6], turn: [0, 0, side * -34] },
          ),
        ),
      ],
      { turn: [14, -8, -5] },
    ),
  up5: () =>
    group(
      [
        ring(gold('#ffd02e'), 1.6, 0.3),
        levelArrows('up', ['#ff3b4d', '#ff5a6a'], { at: [0, -0.05, 0.4], size: 1.1 }),
        ...[0, 60, 120, 180, 240, 300].map((turn) =>
          group([ball('#ffffff', 0.17, { at: [0, 1.6, 0.26] })], { turn: [0, 0, turn + 30] }),
        ),
      ],
      { turn: [0, -22, -8] },
    ),
};
