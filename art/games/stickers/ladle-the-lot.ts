import { headOf } from '../../figure/figure.ts';
import { bird } from '../../props/bird.ts';
import { breakingWave } from '../../props/breakingWave.ts';
import { duck } from '../../props/duck.ts';
import { swimRing } from '../../props/hoop.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { rowingBoat } from '../../props/rowingBoat.ts';
import { heart } from '../../props/shapes.ts';
import { crate, toyBall } from '../../props/things.ts';
import { trophy } from '../../props/treasures.ts';
import { whirlpool } from '../../props/weather.ts';
import { face, type Mood } from '../../studio/face.ts';
import { felt, gloss, gold, matte, metal, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, tube, type Placement } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

/** Ducks at these places. Each place has x, y, z, and the duck's rotation in degrees. */
const ducks = (
  positions: readonly (readonly [number, number, number, number])[],
  mood: Mood = 'happy',
  where: Placement = {},
) =>
  group(
    positions.map(([x, y, z, turn], i) =>
      duck(['#ffd91f', '#ff8ac4', '#5fc4ff'][i % 3], { mood }, { at: [x, y, z], turn: [0, turn, 0] }),
    ),
    where,
  );
const water = (width: number, where: Placement = {}) =>
  group(
    [-1, -0.35, 0.35, 1].map((x, i) =>
      ball(gloss(i % 2 ? '#2f9fe8' : '#4fb4f5'), [width * 0.34, 0.42, 0.8], {
        at: [x * width * 0.7, (i % 2) * 0.08, 0],
      }),
    ),
    where,
  );

export const stickers: Stickers = {
  spill: () =>
    group([
      group([crate('#e0a45a')], { at: [-1.7, 0.9, 0], turn: [0, 0, -118], size: 1.65 }),
      ducks(
        [
          [0.55, 0.5, 0.3, 30],
          [0.1, -0.75, 0.6, -20],
          [1.25, -0.95, 0.3, 40],
        ],
        'wow',
        { size: 1.05 },
      ),
    ]),
  welcome: () =>
    group([
      duck('#ffd91f', { mood: 'happy' }, { at: [-0.25, -1.3, 0], turn: [0, 34, 0], size: 1.9 }),
      heart(undefined, { at: [1.35, 0.75, 0.5], turn: [0, 0, -12], size: 0.75 }),
    ]),
  bucket: () =>
    group([
      duck('#ffd91f', { mood: 'wow' }, { at: [-0.55, 0.15, 0.1], turn: [0, 24, 0], size: 0.95 }),
      ring(gloss('#3fc96a'), 1.25, 0.2, { at: [-0.55, 0.3, 0], turn: [72, 0, 0] }),
      ...[-1.05, -0.55, -0.05].map((x) =>
        ball(striped(felt('#f4fbff'), '#8fc4e0', 'checks', 0.2), [0.66, 0.95, 0.8], { at: [x, -0.35, 0] }),
      ),
      pill(matte('#e8a25c'), 0.2, 2.6, { at: [1.7, 0.85, 0.3], turn: [0, 0, -66] }),
    ]),
  buffer: () =>
    group([
      ...[-0.95, 0, 0.95].map((x) =>
        ball(striped(felt('#f4fbff'), '#6fb4dc', 'checks', 0.24), [0.95, x ? 1.15 : 1.45, 1], {
          at: [x, -0.75, 0],
        }),
      ),
      ducks(
        [
          [-0.95, 0.1, 0, 20],
          [0.95, 0.1, 0, -24],
          [0, 0.15, 0.5, 0],
        ],
        'wow',
        {},
      ),
      ring(gloss('#ff7a1f'), 1.85, 0.26, { at: [0, 0.15, 0], turn: [74, 0, 0] }),
      ...[-1, 1].map((side) =>
        tube(
          matte('#c98a45'),
          [
            [side * 1.8, 0.2, 0],
            [0, 2.5, -0.2],
          ],
          0.13,
        ),
      ),
    ]),
  pipe: () =>
    pickupTruck(
      '#3f7fe8',
      { mood: 'laugh' },
      ducks([
        [-0.55, 0.3, 0.5, 0],
        [0.6, 0.3, 0.4, 20],
        [0, 0.3, -0.8, -20],
        [0, 1.35, 0, 10],
      ]),
      { at: [0, -1.7, 0], turn: [14, 46, 0], size: 0.84 },
    ),
  mystery: () =>
    group(
      [
        group([crate('#d9924a')], { at: [0, -2, 0], size: 2.1 }),
        ball('#2b1f3a', [0.9, 0.5, 0.9], { at: [0, 0.2, 0.05] }),
        ...[-0.36, 0.36].map((x) => ball('#ffffff', [0.3, 0.34, 0.2], { at: [x, 0.45, 0.95] })),
        ...[-0.32, 0.4].map((x) => ball('#2b2440', [0.15, 0.18, 0.1], { at: [x, 0.46, 1.13] })),
        box(matte('#b8743a'), 2.3, 0.34, 2.2, { at: [0.1, 1.05, -0.1], turn: [-14, 0, 8], edgeRadius: 0.12 }),
      ],
      { turn: [6, -20, -4] },
    ),
  raccoon: () =>
    group([
      bird(
        '#b4c0d0',
        {
          headColour: '#ffffff',
          bellyColour: '#ffffff',
          beakColour: '#ff9a1f',
          wingDegrees: 22,
          hasClaws: true,
          face: { mood: 'sly' },
        },
        { at: [0, 0.95, -0.2] },
      ),
      duck('#ffd91f', { mood: 'scared' }, { at: [0, -2.2, 0.3], turn: [0, 24, 0], size: 1.05 }),
    ]),
  turbo: () =>
    group(
      [
        ring(gloss('#ff4b5c'), 1.45, 0.2),
        ball(gold(), [0.4, 0.4, 0.5]),
        ...[0, 60, 120].map((turn) => pill(gloss('#ff4b5c'), 0.14, 2.9, { turn: [0, 0, turn] })),
        ...[0, 1, 2, 3, 4, 5].map((i) => {
          const angle = (i * Math.PI) / 3;
          return post(metal('#e6edf8'), 0.32, 0.56, 0.72, {
            at: [Math.cos(angle) * 1.55, Math.sin(angle) * 1.55, 0.2],
            turn: [0, 0, i * 60],
          });
        }),
        duck('#ffd91f', { mood: 'laugh' }, { at: [1.15, 1.65, 0.4], turn: [0, -20, 0], size: 0.78 }),
        water(1.9, { at: [0, -1.8, 0.4] }),
      ],
      { turn: [0, 16, 0] },
    ),
  forklift: () =>
    group([
      group(
        [
          pill(gloss('#ff4b5c'), 0.72, 3.4, { at: [0, 0, 0], turn: [0, 0, 90] }),
          ball(gloss('#8fe0ff'), [0.6, 0.5, 0.55], { at: [0.55, 0.55, 0] }),
          box(gloss('#ffffff'), 1.05, 0.24, 4, { at: [0.25, 0.75, 0], edgeRadius: 0.1 }),
          box(gloss('#ffffff'), 0.7, 1, 0.24, { at: [-1.45, 0.75, 0], turn: [0, 0, 18], edgeRadius: 0.1 }),
          ...[0, 90].map((turn) => pill('#ffd23f', 0.13, 1.9, { at: [1.85, 0, 0], turn: [turn, 0, 0] })),
          ...[-0.75, 0.75].map((z) =>
            pill(gloss('#ffd23f'), 0.26, 2.5, { at: [0.2, -1.15, z], turn: [0, 0, 90] }),
          ),
        ],
        { at: [0, 1, 0], turn: [8, -24, 6], size: 0.92 },
      ),
      ducks(
        [
          [-0.75, -1.6, 0.3, 24],
          [0.9, -2, 0.3, -20],
        ],
        'wow',
        { size: 0.9 },
      ),
    ]),
  crew: () =>
    group([
      group([headOf({ ...heroes.dot, face: { mood: 'laugh' } })], { at: [-0.5, 0.85, -0.2], size: 0.95 }),
      group([swimRing('#ff4b3a', { turn: [90, 0, 0] })], {
        at: [1.25, 0.85, 0.1],
        turn: [0, 0, 10],
        size: 0.95,
      }),
      rowingBoat({ at: [0, -0.75, 0], size: 0.95 }),
      water(2.3, { at: [0, -1.5, 0.7] }),
    ]),
  melon: () =>
    group([
      toyBall('beach', '#ff4b5c', { at: [0, 0.5, 0], turn: [24, 0, -24], size: 1.45 }),
      ...[-1.55, -0.85, 0.85, 1.55].map((x) =>
        pill(gloss('#5fc0f8'), 0.26, 1.3, { at: [x, -0.75, 0.3], turn: [0, 0, x * -24] }),
      ),
      water(1.9, { at: [0, -1.3, 0.4] }),
    ]),
  bots: () => {
    const cabin = group([box(gloss('#ffffff'), 1.7, 1.3, 1.2, { edgeRadius: 0.4 })]);
    return group([
      group([cabin, face(cabin, { eyes: 'wide', mouth: 'smile', size: 0.95, cheeks: false })], {
        at: [-0.75, 0.8, -0.2],
      }),
      pill(metal(), 0.1, 0.8, { at: [-0.75, 1.7, -0.2] }),
      ball(gloss('#ff7a1f'), 0.28, { at: [-0.75, 2.15, -0.2] }),
      box(gloss('#ff7a1f'), 3.7, 0.85, 1.9, { at: [0.1, -0.35, 0], edgeRadius: 0.4 }),
      duck('#ffd91f', { mood: 'happy' }, { at: [1.45, 0.55, 0.1], turn: [0, 10, 0], size: 0.66 }),
      duck('#ff8ac4', { mood: 'happy' }, { at: [0.75, 0.3, 0.7], turn: [0, -14, 0], size: 0.6 }),
      water(1.9, { at: [0, -1.05, 0.9] }),
    ]);
  },
  jail: () =>
    group(
      [
        group([whirlpool('#1d7fd0', '#7fd8ff')], { size: 1.3 }),
        duck('#ffd91f', { mood: 'dizzy' }, { at: [0, -0.6, 0.85], turn: [46, 20, 0], size: 0.95 }),
      ],
      { turn: [-40, 0, 0] },
    ),
  flood: () =>
    group([
      breakingWave('#2f9fe8'),
      duck('#ffd91f', { mood: 'laugh' }, { at: [0.1, 1.55, 0.9], turn: [0, 40, -14], size: 0.85 }),
      duck('#ff8ac4', { mood: 'wow' }, { at: [-1.1, -1.1, 1.1], turn: [0, 30, 12], size: 0.85 }),
    ]),
  inspector: () =>
    group([
      group(
        [
          headOf({
            colour: '#ffd0aa',
            hair: 'beard',
            hairColour: '#f0ede6',
            hat: 'police',
            hatColour: '#ffffff',
            hatTrim: gold(),
            face: { mood: 'calm', mouth: 'none', brows: 'cross' },
          }),
        ],
        { at: [-0.5, 0.5, -0.3], turn: [0, 12, 0] },
      ),
      trophy(gold(), { at: [1, -1.05, 0.5], turn: [0, 0, -36], size: 1.15 }),
      water(3.3, { at: [0.3, -1.75, 0.9] }),
    ]),
  sweeper: () =>
    group([
      trophy(gold('#ffdf5a'), { at: [0.65, 0.75, 0], size: 1.2 }),
      box(gloss('#ffffff'), 1.9, 1, 1.2, { at: [0.6, -0.15, 0], edgeRadius: 0.24 }),
      post(gloss('#ff4b5c'), 0.34, 0.3, 1.3, { at: [-0.75, 0, 0] }),
      rowingBoat({ at: [0, -0.85, 0], size: 1 }),
      water(2.3, { at: [0, -1.65, 0.7] }),
    ]),
};
