import { headOf } from '../../figure/figure.ts';
import { fence, flower } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { plus, starOutline } from '../../props/shapes.ts';
import type { Mood } from '../../studio/face.ts';
import { felt, glow, gloss, gold, striped } from '../../studio/paint.ts';
import { ball, group, pill, type Point, ring, slab, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const duke = (mood: Mood, where: Placement = {}) =>
  group(
    [
      headOf({
        colour: felt('#c98a4f'),
        head: 'wide',
        ears: 'dog',
        snout: 'dog',
        snoutColour: '#fff0dc',
        face: { mood },
      }),
    ],
    where,
  );
const duchess = (mood: Mood, where: Placement = {}) =>
  group(
    [headOf({ colour: felt('#f2f2f8'), head: 'wide', ears: 'cat', snout: 'cat', face: { mood } })],
    where,
  );
const spot = (mood: Mood, where: Placement = {}) =>
  group(
    [headOf({ colour: felt('#e8c48a'), ears: 'dog', snout: 'dog', snoutColour: '#5a4034', face: { mood } })],
    where,
  );
const play = (where: Placement = {}) =>
  ball(striped(gloss('#ffd23f'), '#ff6fa0', 'rays', 4), 1.3, { turn: [24, 10, 34], ...where });
const paw = (colour: string, where: Placement = {}) =>
  group(
    [
      ball(felt(colour), [1.25, 1.1, 0.75]),
      ball('#ff9ab0', [0.62, 0.5, 0.2], { at: [0, -0.3, 0.66] }),
      ...(
        [
          [-0.85, 0.55],
          [-0.3, 0.95],
          [0.3, 0.95],
          [0.85, 0.55],
        ] as const
      ).flatMap(([x, y]) => [
        ball(felt(colour), [0.42, 0.48, 0.5], { at: [x, y, 0.1] }),
        ball('#ff9ab0', [0.22, 0.26, 0.14], { at: [x, y, 0.54] }),
      ]),
      tube(
        felt(colour),
        [
          [0, -0.6, -0.1],
          [0, -1.5, -0.2],
          [0, -2.4, -0.2],
        ],
        [0.85, 0.75],
      ),
    ],
    where,
  );
const bone = (where: Placement = {}) =>
  group(
    [
      pill(gold('#ffcf2e'), 0.36, 2.4, { turn: [0, 0, 90] }),
      ...[-1, 1].flatMap((x) =>
        [-1, 1].map((y) => ball(gold('#ffcf2e'), 0.5, { at: [x * 1.25, y * 0.36, 0] })),
      ),
    ],
    where,
  );

export const stickers: Stickers = {
  recruit: () =>
    group([
      spot('glad', { turn: [0, -8, 6] }),
      ring(gloss('#ff5a3f'), 1.15, 0.24, { at: [0, -1.1, 0], turn: [80, 0, 0] }),
      ball(gold(), 0.36, { at: [0.1, -1.35, 1.2] }),
    ]),
  pounce: () =>
    group([
      duchess('sly', { at: [-0.75, 0.6, 0], turn: [0, 14, -14], size: 0.95 }),
      play({ at: [1, -0.75, 0.4], size: 0.75 }),
      ...[-0.35, 0.35].map((y, i) =>
        ball(felt('#f2f2f8'), [0.42, 0.34, 0.36], { at: [0.15 + i * 0.4, -0.2 + y * 0.7, 1.3] }),
      ),
    ]),
  pack: () =>
    group([
      duke('strain', { at: [0, 0.55, -0.4], size: 0.9 }),
      spot('strain', { at: [-1.05, -0.55, 0.3], turn: [0, 0, 8], size: 0.75 }),
      spot('laugh', { at: [1.05, -0.55, 0.3], turn: [0, 0, -8], size: 0.75 }),
    ]),
  charge: () =>
    group(
      [
        duke('angry', { at: [0.55, 0, 0], turn: [20, 24, 0], size: 1.1 }),
        ...[0.75, 0.05, -0.65].map((y, i) =>
          pill(gloss('#ffffff'), 0.17, 1.5 - i * 0.2, { at: [-1.6 + i * 0.15, y, 0], turn: [0, 0, 90] }),
        ),
      ],
      { turn: [0, 0, -6] },
    ),
  bigpaw: () =>
    group([
      paw('#c98a4f', { at: [-0.3, 0.75, 0], turn: [0, 0, 154], size: 1.05 }),
      play({ at: [0.55, -1.55, 0.6], size: 0.62 }),
    ]),
  fence: () =>
    group([
      fence(3.2, '#ffffff', { at: [0, -1.4, 0], turn: [6, -22, 5], size: [1, 2.6, 2.4] }),
      play({ at: [0.55, -0.85, 1.2], size: 0.72 }),
    ]),
  stampede: () =>
    group([
      duke('laugh', { at: [-0.9, 0.35, 0], turn: [0, 10, 8], size: 0.85 }),
      duchess('laugh', { at: [0.95, 0.5, -0.2], turn: [0, -10, -8], size: 0.85 }),
      spot('wow', { at: [0.1, -0.6, 0.7], size: 0.72 }),
      puffs('lawn', felt('#d9f0b0'), [-1.8, -1.4, 0.2], [1.9, -1.5, 0.2], 8),
    ]),
  zoomies: () =>
    group(
      [
        ...[0, 120, 240].map((turn) =>
          group(
            [
              tube(
                gloss('#8fe04a'),
                Array.from({ length: 6 }, (_, i): Point => [
                  Math.cos(i * 0.32) * 1.75,
                  Math.sin(i * 0.32) * 1.75,
                  0,
                ]),
                [0.1, 0.3],
              ),
            ],
            { turn: [0, 0, turn] },
          ),
        ),
        duke('dizzy', { size: 0.85 }),
      ],
      { turn: [0, -10, 0] },
    ),
  frenzy: () =>
    group(
      [
        ...[0, 72, 144, 216, 288].map((turn, i) =>
          group(
            [
              ball(felt(i % 2 ? '#ffffff' : '#c98a4f'), [0.36, 0.3, 0.2], { at: [0, 1.7, 0] }),
              ...[-0.24, 0, 0.24].map((x) =>
                ball(felt(i % 2 ? '#ffffff' : '#c98a4f'), 0.15, { at: [x, 2.05 - Math.abs(x) * 0.3, 0] }),
              ),
            ],
            { turn: [0, 0, turn] },
          ),
        ),
        play({ size: 0.85 }),
      ],
      { turn: [0, -10, 8] },
    ),
  flip: () =>
    group([
      flower('#ff5f9a', { at: [-1, -0.9, 0], size: 1.9 }),
      flower('#5a8aff', { at: [1, -0.9, 0], size: 1.9 }),
      ...[0, 180].map((turn) =>
        group(
          [
            ring(gloss('#ffd21f'), 1.85, 0.2, { arc: 90 }),
            slab(
              gloss('#ffd21f'),
              [
                [-0.55, 0],
                [0.55, 0],
                [0, 0.75],
              ],
              0.4,
              { at: [-0.2, 1.85, 0], turn: [0, 0, 90], edgeRadius: 0.15 },
            ),
          ],
          { turn: [0, 0, turn + 22] },
        ),
      ),
    ]),
  megashot: () =>
    group([
      slab(glow('#ff9a1f', 0.3), starOutline(10, 0.62), 0.4, { at: [-0.55, -0.55, -0.5], size: 1.45 }),
      play({ at: [0.4, 0.45, 0.3], size: 1.05 }),
      ...[0, 1, 2].map((i) =>
        pill(gloss('#ffffff'), 0.16, 1.4, {
          at: [-1.35 + i * 0.5, -0.75 - i * 0.45, 0.6],
          turn: [0, 0, -45],
        }),
      ),
    ]),
  thief: () =>
    group(
      [
        headOf({
          colour: felt('#8a94ac'),
          ears: 'cat',
          snout: 'cat',
          wears: 'mask',
          wearsColour: '#1d1a30',
          hat: 'beanie',
          hatColour: '#3a3a55',
          hatTrim: '#3a3a55',
          face: { mood: 'sly', eyes: 'white' },
        }),
      ],
      { turn: [0, -14, -8] },
    ),
  trophy: () =>
    group([
      bone({ turn: [0, -14, 34], size: 1.1 }),
      ...(
        [
          [1.4, -0.95, 0.5],
          [-1.35, 1, 0.42],
        ] as const
      ).map(([x, y, size]) =>
        slab(glow('#fff3b0', 0.4), starOutline(4, 0.36), 0.3, { at: [x, y, 0.4], size }),
      ),
    ]),
  join: () =>
    group([
      duchess('glad', { turn: [0, -10, -6] }),
      plus(gloss('#35c96a'), { at: [1.15, -0.95, 1], size: 0.8 }),
    ]),
  nudge: () =>
    group([
      play({ at: [0.95, -0.1, 0], size: 0.9 }),
      duke('happy', { at: [-0.95, 0.1, 0.2], turn: [0, 34, -8], size: 0.85 }),
    ]),
  ball: () => group([play({ size: 1.2 })]),
};
