import { sun } from '../../props/outdoors.ts';
import { headOf } from '../../figure/figure.ts';
import { levelArrows } from '../../props/signs.ts';
import { crocodile } from '../../props/crocodile.ts';
import { duck } from '../../props/duck.ts';
import { hand } from '../../props/hand.ts';
import { lilyPad } from '../../props/lilyPad.ts';
import { arrow } from '../../props/shapes.ts';
import { whirlpool } from '../../props/weather.ts';
import type { Mood } from '../../studio/face.ts';
import { gloss, matte, metal } from '../../studio/paint.ts';
import { ball, group, post, ring, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const reed = (mood: Mood, where: Placement = {}) =>
  group(
    [
      headOf({
        ...heroes.reed,
        face: { mood, eyesCentre: [0, 0.82], eyeGap: 1.5, mouthDistance: 2.5, cheeks: false },
      }),
    ],
    where,
  );
const pond = (where: Placement = {}) => ball(gloss('#2fb39a'), [2, 0.4, 1.3], where);
const rings = (count: number, where: Placement = {}) =>
  group(
    Array.from({ length: count }, (_, i) =>
      ring(gloss(i % 2 ? '#9ff0dc' : '#d4fff4'), 0.75 + i * 0.55, 0.14, { turn: [90, 0, 0] }),
    ),
    where,
  );

export const stickers: Stickers = {
  pebble: () =>
    group(
      [
        pond({ at: [0, -0.9, 0] }),
        rings(3, { at: [0, -0.55, 0], size: 0.9 }),
        ball(matte('#8a8298'), [0.72, 0.6, 0.6], { at: [0.05, 0.75, 0.2], turn: [0, 0, 20] }),
        ...[-0.5, 0.5].map((x) =>
          ball(gloss('#9ff0dc'), [0.2, 0.34, 0.2], { at: [x * 1.6, 0, 0.3], turn: [0, 0, x * -40] }),
        ),
      ],
      { turn: [24, 0, -5] },
    ),
  decoy: () =>
    group(
      [
        duck('#ffd91f', { mood: 'happy' }, { at: [0, -0.6, 0], turn: [0, -30, 0], size: 1.35 }),
        rings(2, { at: [0, -0.65, 0], size: 1.25 }),
      ],
      { turn: [10, 0, -6] },
    ),
  push: () =>
    group([
      hand('#ffcfa8', gloss('#8a5cf0'), { at: [-1.35, -0.15, 0.3], turn: [0, 40, -78], size: 0.85 }),
      reed('wow', { at: [0.95, 0.1, 0], turn: [0, -10, -22], size: 0.95 }),
    ]),
  up1: () =>
    group(
      [
        lilyPad(false, { at: [0, -1.35, 0], size: 1.8 }),
        reed('laugh', { at: [-0.3, -0.2, 0], size: 0.9 }),
        arrow(gloss('#ff8a1f'), { at: [1.2, 0.5, 0.6], size: 0.95 }),
      ],
      { turn: [12, 0, -4] },
    ),
  down1: () =>
    group(
      [
        pond({ at: [0, -1.3, 0] }),
        lilyPad(true, { at: [-0.2, -0.95, 0.1], size: 1.5 }),
        arrow(gloss('#ff2f4a'), { at: [0.85, 0.65, 0.4], turn: [0, 0, 180], size: 0.95 }),
      ],
      { turn: [16, 0, 12] },
    ),
  hunt: () => group([crocodile(2, { turn: [34, -18, 0], size: 0.72 })]),
  save: () =>
    group(
      [
        reed('happy', { at: [0, 0.4, 0.1] }),
        ball(gloss('#4fc06a'), [1.5, 0.95, 1.1], { at: [0, -0.75, 0] }),
        ball(gloss('#3fa858'), [0.95, 1.3, 0.4], { at: [-1.05, -0.15, 0.62], turn: [0, 0, 28] }),
        ball(gloss('#5fd07a'), [0.95, 1.3, 0.4], { at: [1.05, -0.15, 0.7], turn: [0, 0, -28] }),
        ...[0, 1, 2, 3, 4].map((i) =>
          ball('#ff9ac0', [0.2, 0.36, 0.14], {
            at: [Math.cos(i * 1.257) * 0.3, -1.05 + Math.sin(i * 1.257) * 0.3, 1.15],
            turn: [0, 0, i * 72 - 90],
          }),
        ),
      ],
      { turn: [0, -8, -6] },
    ),
  reset: () =>
    group(
      [
        whirlpool('#159a86', '#9ff0dc', { turn: [-30, 0, 0], size: 1.25 }),
        lilyPad(true, { at: [0.75, 0.55, 0.7], size: 0.75 }),
      ],
      { turn: [0, 0, 10] },
    ),
  down4: () =>
    group(
      [
        post(gloss('#f4f7ff'), 1.85, 1.75, 0.5, { at: [0, -1.1, 0], edgeRadius: 0.22 }),
        post(matte('#123a38'), 1.25, 1.25, 0.2, { at: [0, -0.68, 0] }),
        ...[0, 45, 90, 135].map((turn) =>
          group([ball(metal('#c9d2e4'), [1.25, 0.1, 0.14])], { at: [0, -0.42, 0], turn: [0, turn, 0] }),
        ),
        levelArrows('down', ['#ff2f4a', '#ff5a5a'], { at: [0, 0.85, 0.3], size: 0.95 }),
      ],
      { turn: [24, 0, -6] },
    ),
  up4: () =>
    group(
      [
        sun('#ffd83a', { at: [0, 0.55, -0.6], size: 1.05 }),
        levelArrows('up', ['#ff7a1f', '#ff9a3f'], { at: [0, -0.35, 0.5], size: 1.05 }),
      ],
      { turn: [0, -10, -8] },
    ),
};
