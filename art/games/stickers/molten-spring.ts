import { headOf } from '../../figure/figure.ts';
import { bird } from '../../props/bird.ts';
import { boulder } from '../../props/boulder.ts';
import { hand } from '../../props/hand.ts';
import { volcano } from '../../props/outdoors.ts';
import { arrow, heart, star } from '../../props/shapes.ts';
import { flame } from '../../props/things.ts';
import { face, type Mood } from '../../studio/face.ts';
import { felt, gloss, glow, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const cinder = (mood: Mood, where: Placement = {}) =>
  group([headOf({ ...heroes.cinder, face: { mood } })], where);
const firebird = (mood: Mood, flap: number, where: Placement, wingColour = '#ff6a1f') =>
  group(
    [
      bird(wingColour, {
        headColour: '#ffb52e',
        beakColour: '#ffe27a',
        bellyColour: '#ffd23f',
        wingDegrees: flap,
        face: { mood, mouth: 'none' },
      }),
      group([flame({ size: [0.8, 1, 0.7] })], { at: [0, 1.15, 0.2] }),
    ],
    where,
  );

export const stickers: Stickers = {
  puff: () =>
    group([
      box(matte('#6b4a4a'), 2.5, 0.95, 1.6, { at: [-0.2, -1.75, 0], edgeRadius: 0.2 }),
      ball(glow('#ff8a1f'), [0.5, 0.16, 0.4], { at: [-0.2, -1.28, 0.5] }),
      ...(
        [
          [-0.2, -0.95, 0.4],
          [-0.75, -0.55, 0.48],
          [0.35, -0.5, 0.5],
          [-0.2, -0.35, 0.55],
        ] as const
      ).map(([x, y, size]) => ball(felt('#ffffff'), size, { at: [x, y, 0.1] })),
      cinder('glad', { at: [-0.2, 0.95, 0.2], turn: [0, -10, -8], size: 0.95 }),
      arrow(gloss('#ff8a1f'), { at: [1.5, 0.1, 0.4], size: 0.9 }),
    ]),
  pebble: () =>
    group([
      cinder('dizzy', { turn: [0, -14, 12] }),
      ball(matte('#8a8298'), [0.42, 0.36, 0.36], { at: [-0.35, 0.15, 1.35] }),
      star(gold(), { at: [-1.15, 0.95, 0.9], size: 0.45, turn: [0, 0, 14] }),
    ]),
  firebird: () =>
    group(
      [
        firebird('glad', 24, { at: [0, -0.35, 0] }),
        cinder('laugh', { at: [0.15, 1.75, -0.3], turn: [0, -10, -8], size: 0.72 }),
      ],
      { turn: [0, -8, 6] },
    ),

  ember: () => {
    const coal = group([ball(matte('#3a2a38'), [1.1, 0.85, 0.9])]);
    return group(
      [
        ...[-0.5, 0.05, 0.6].map((x, i) =>
          flame({ at: [x, 0.1, -0.3], size: [1.1, i === 1 ? 2.1 : 1.5, 0.9], turn: [0, 0, x * -14] }),
        ),
        coal,
        face(coal, { mood: 'sly', eyes: 'white', size: 0.9, eyesCentre: [0.1, 0.12], cheeks: false }),
      ],
      { turn: [0, -8, -14] },
    );
  },
  boulder: () =>
    group([
      cinder('dizzy', { at: [-0.1, -1.15, 0.2], turn: [0, -8, 10], size: 0.95 }),
      boulder('#7d6272', { mood: 'angry' }, { at: [0.2, 1, 0.3], turn: [0, 0, -12], size: 0.95 }),
    ]),
  geyser: () =>
    group(
      [
        ball(matte('#4a3646'), [1.7, 0.75, 1.2], { at: [0, -1.7, 0] }),
        tube(
          glow('#ff6a1f', 0.2),
          [
            [0, -1.5, 0.2],
            [0.05, -0.4, 0.2],
            [0, 0.9, 0.2],
          ],
          [0.55, 0.5, 0.75],
        ),
        ...[-1, 1].map((side) =>
          tube(
            glow('#ff6a1f', 0.2),
            [
              [0, 0.9, 0.2],
              [side * 0.8, 1.45, 0.2],
              [side * 1.35, 0.85, 0.2],
            ],
            [0.55, 0.45, 0.3],
          ),
        ),
        tube(
          glow('#ffd23f', 0.4),
          [
            [0, -1.2, 0.72],
            [0, 0.2, 0.75],
            [0, 1.1, 0.8],
          ],
          [0.2, 0.24, 0.3],
        ),
        ball(glow('#ff8a1f', 0.3), [0.72, 0.62, 0.6], { at: [0, 1.35, 0.2] }),
      ],
      { turn: [0, 0, -8] },
    ),
  sink: () =>
    group(
      [
        volcano({ at: [0, -1, -0.2], size: 0.72 }),
        ball(glow('#ff7a1f', 0.25), [2.1, 0.5, 1.2], { at: [0, -1.05, 0.4] }),
        arrow(gloss('#ff2f3f'), { at: [1.25, 0.6, 0.9], turn: [0, 0, 180], size: 0.85 }),
      ],
      { turn: [4, 0, 6] },
    ),
  eruption: () =>
    group([
      volcano({ at: [0, -1.9, -0.2], size: 0.85 }),
      ...[-34, 0, 34].map((turn) =>
        flame({ at: [turn * 0.008, 0.1, 0], turn: [0, 0, -turn], size: [1.4, turn ? 1.7 : 2.2, 1] }),
      ),
      boulder('#5a4658', false, { at: [-1.55, 1.25, 0.2], size: 0.3 }),
      boulder('#5a4658', false, { at: [1.55, 1.05, 0.2], size: 0.34 }),
    ]),
  titan: () =>
    group(
      [
        ...[-1, -0.35, 0.35, 1].map((x) =>
          flame({ at: [x, 0.75, -0.4], size: [1.2, 1.7 - Math.abs(x) * 0.5, 1], turn: [0, 0, x * -16] }),
        ),
        box(matte('#4a2f38'), 3.4, 2.7, 2, { at: [0, -0.35, 0], edgeRadius: 0.75 }),
        box(matte('#38222a'), 3.5, 0.62, 0.7, { at: [0, 0.35, 0.8], edgeRadius: 0.24 }),
        ...[-1, 1].map((side) =>
          ball(glow('#ffc21f', 0.7), [0.42, 0.3, 0.2], { at: [side * 0.8, -0.15, 1] }),
        ),
        ball(glow('#ff7a1f', 0.6), [0.62, 0.5, 0.2], { at: [0, -1.05, 0.95] }),
        ball(matte('#2a1418'), [0.38, 0.28, 0.2], { at: [0, -1.05, 1.08] }),
      ],
      { turn: [2, -14, 5] },
    ),
  phoenix: () =>
    group([
      ...[-1.1, -0.4, 0.4, 1.1].map((x) =>
        flame({ at: [x, -1.9, -0.3], size: [1.4, 1.7, 1], turn: [0, 0, x * -10] }),
      ),
      firebird('happy', 52, { at: [0, 0.6, 0] }, '#ff3d5e'),
      cinder('love', { at: [0, -1.1, 0.8], size: 0.62 }),
    ]),
  cheer: () =>
    group([
      cinder('love', { at: [-0.35, -0.35, 0], turn: [0, -8, 8] }),
      heart(gloss('#ff6fa8'), { at: [1, 0.85, 0.8], size: 0.85, turn: [0, 0, -12] }),
    ]),
  heckle: () =>
    group([
      hand(undefined, '#ff5a4f', { at: [-0.35, -0.35, 0], turn: [0, 10, 24] }),
      ball(matte('#9a92aa'), [0.82, 0.7, 0.7], { at: [0.85, 1.15, 0.75], turn: [0, 0, 20] }),
      ball(matte('#b4adc2'), [0.36, 0.26, 0.2], { at: [0.6, 1.4, 1.3], turn: [0, 0, 20] }),
    ]),
};
