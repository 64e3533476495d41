import { headOf } from '../../figure/figure.ts';
import { boxingGlove } from '../../props/boxingGlove.ts';
import { chevrons, levelArrows } from '../../props/signs.ts';
import { hoop } from '../../props/hoop.ts';
import { arrow } from '../../props/shapes.ts';
import { snowflake } from '../../props/tools.ts';
import { trophy } from '../../props/treasures.ts';
import { whirlpool } from '../../props/weather.ts';
import { face, type Mood } from '../../studio/face.ts';
import { gloss, glow, gold, metal, paint, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const bo = (mood: Mood, where: Placement = {}) => group([headOf({ ...heroes.bo, face: { mood } })], where);
const WATER = gloss('#2fc4f0');
const pool = (where: Placement = {}) =>
  group(
    [ball(WATER, [1.9, 0.45, 1.1]), ball(gloss('#8fe8ff'), [1.1, 0.2, 0.5], { at: [-0.3, 0.28, 0.4] })],
    where,
  );

export const stickers: Stickers = {
  punch: () => boxingGlove('#ff2f3f', 2.4, { at: [0.7, 0, 0], turn: [0, -24, 16], size: 1.1 }),
  freeze: () =>
    group([
      pill(striped(gloss('#ff4b3a'), '#ffffff', 'rows', 0.6), 0.72, 3.4, {
        at: [0, -0.35, 0],
        turn: [0, 0, 78],
      }),
      box(gloss('#a8ecff'), 2.2, 0.62, 1.7, { at: [0, 0.32, 0.1], turn: [0, 0, -12], edgeRadius: 0.26 }),
      ...[-0.8, -0.2, 0.45].map((x, i) =>
        post(gloss('#a8ecff'), 0.26, 0.04, 0.85 + (i % 2) * 0.4, {
          at: [x, 0.25 - x * 0.2, 0.85],
          turn: [180, 0, 0],
          edgeRadius: 0.08,
        }),
      ),
      snowflake('#ffffff', { at: [0.2, 1.3, 0.2], size: 0.8 }),
    ]),
  turbo: () =>
    group(
      [
        box(gloss('#7a3ff2'), 3.3, 1.9, 0.7, { edgeRadius: 0.32 }),
        box(glow(paint('#ffe27a'), 0.2), 2.8, 1.4, 0.3, { at: [0, 0, 0.3], edgeRadius: 0.13 }),
        chevrons(gloss('#ff4b3a'), { at: [0.05, 0, 0.55], size: 0.95 }),
      ],
      { turn: [-34, 0, 14] },
    ),
  down1: () =>
    group([
      bo('scared', { at: [-0.6, 0.3, 0], turn: [0, 8, -14], size: 1.05 }),
      arrow(gloss('#ff2f4a'), { at: [1.3, -0.45, 0.4], turn: [0, 0, 180], size: 1.15 }),
    ]),
  up1: () =>
    group([
      bo('glad', { at: [-0.6, -0.35, 0], turn: [0, 8, 6], size: 1.05 }),
      arrow(gloss('#ff8a1f'), { at: [1.3, 0.45, 0.4], size: 1.15 }),
    ]),
  punchtoggle: () =>
    group(
      [
        pill(gloss('#35c96a'), 0.95, 3.5, { turn: [0, 0, 90], size: [1, 1, 0.7] }),
        ball('#ffffff', [0.78, 0.78, 0.5], { at: [0.78, 0, 0.5] }),
        boxingGlove('#ff2f3f', 0, { at: [0.75, 0, 1], turn: [0, 0, 90], size: 0.62 }),
      ],
      { turn: [0, -14, 14] },
    ),
  save: () =>
    group(
      [
        hoop(striped(gloss('#ff4b3a'), '#ffffff', 'rays', 4), 1.2, 0.46, { turn: [62, 0, 0] }),
        bo('laugh', { at: [0, 0.05, 0.4], size: 0.85 }),
      ],
      { turn: [0, -8, -10] },
    ),
  up10: () =>
    group(
      [
        ring(gloss('#2fd06a'), 1.5, 0.32, { size: [0.9, 1.15, 1], at: [0, 0, -0.3] }),
        ball(glow('#d4ffc0', 0.5), [1.2, 1.55, 0.1], { at: [0, 0, -0.4] }),
        levelArrows('up', ['#1fa84f', '#2fd06a', '#8fe04a'], { at: [0, 0, 0.3], size: 0.95 }),
      ],
      { turn: [0, -18, 8] },
    ),
  down10: () =>
    group([
      whirlpool('#7a3ff2', '#c78aff', { turn: [-34, 0, 0], size: 1.25, at: [0, -0.5, -0.3] }),
      levelArrows('down', ['#ff2f4a', '#ff5a5a', '#ff8a7a'], { at: [0.1, 0.75, 0.7], size: 0.85 }),
    ]),
  bigpunch: () => {
    const glove = boxingGlove('#ff2f3f', 0, { size: 1.7, turn: [0, -62, 0] });
    return group(
      [
        glove,
        group(
          [
            face(group([ball('#ff2f3f', [1.4, 1.4, 1.5])]), {
              mood: 'laugh',
              eyes: 'white',
              size: 1.15,
              cheeks: false,
            }),
          ],
          { at: [0, 0.2, 0.35] },
        ),
      ],
      { turn: [0, 0, 8] },
    );
  },
  reset: () =>
    group(
      [
        ...[0, 1, 2, 3].map((i) =>
          ring(metal('#dfe6f4'), 0.3, 0.12, {
            at: [0.2 + i * 0.32, 0.5 + i * 0.5, 0],
            turn: [0, i % 2 ? 80 : 0, -34],
            size: [1, 1.3, 1],
          }),
        ),
        post(gloss('#3a3f5a'), 1.15, 0.95, 0.9, { at: [-0.2, -1, 0], edgeRadius: 0.2 }),
        post(gloss('#4f5678'), 1.35, 1.35, 0.4, { at: [-0.2, -0.25, 0], edgeRadius: 0.16 }),
        pool({ at: [-0.1, -1.35, -0.2] }),
      ],
      { turn: [10, 0, 10] },
    ),
  winminus: () =>
    group(
      [
        trophy(gold(), { at: [0.15, -0.45, 0], turn: [0, 0, -32], size: 1.5 }),
        pool({ at: [0, -1.15, 0.5], size: [1.1, 1.3, 1] }),
        arrow(gloss('#ff2f4a'), { at: [-1.25, 0.35, 0.3], turn: [0, 0, 180], size: 0.75 }),
      ],
      { turn: [6, -8, 0] },
    ),
  winplus: () =>
    group(
      [
        box(gloss('#2fb8e8'), 1.3, 1.1, 1.2, { at: [-1.25, -1.35, 0], edgeRadius: 0.16 }),
        box(gloss('#ff4b3a'), 1.3, 1.7, 1.3, { at: [0, -1.05, 0.05], edgeRadius: 0.16 }),
        box(gloss('#ffb52e'), 1.3, 0.8, 1.2, { at: [1.25, -1.5, 0], edgeRadius: 0.16 }),
        trophy(gold(), { at: [0, 0.2, 0.1], size: 1.15 }),
      ],
      { turn: [8, -16, -4] },
    ),
};
