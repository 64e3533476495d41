import { figure, type Figure } from '../../figure/figure.ts';
import { jester } from '../../props/jester.ts';
import { drum } from '../../props/tools.ts';
import { balloon } from '../../props/treasures.ts';
import { gloss, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, ring } from '../../studio/solids.ts';
import { lantern, light, snore, tent } from '../covers/sleepy-jesters.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type Shots } from '../Shots.ts';

const SUITS = [
  ['#7a4bd8', '#ffb52e'],
  ['#ff4b6a', '#ffd23f'],
  ['#2fb6a8', '#f6ead2'],
] as const;
/** A row of snorers to climb over, from left to right. */
const sleepers = (places: readonly number[], mood: 'sleepy' | 'wow' = 'sleepy') =>
  places.flatMap((x, i) => {
    const [left, right] = SUITS[i % 3] ?? SUITS[0];
    return [
      jester(
        left,
        right,
        { at: [x, -0.2, 0], turn: [0, (i % 2) * 20 - 10, i % 2 ? 8 : -8], size: 0.95 },
        mood,
      ),
      mood === 'sleepy' ? snore([x + 0.5, 2.6, 1], 0.55) : group([]),
    ];
  });
const nico = (at: Point, turn: Point, traits: Figure) =>
  figure({ ...heroes.nico, holds: { right: lantern }, ...traits }, { at, turn, size: 0.9 });
const ROW = [-10.6, -7, -3.4, 0.2, 3.8, 7.4, 11];

export const shots: Shots = {
  view: fromSide(15, [0, 4.4, 0]),
  place: () => ({
    light,
    sky: ['#2a1650', '#5a1f5c', '#a52f55'],
    haze: { colour: '#a52f55', from: 60, to: 200, most: 0.3 },
    things: [
      group([tent()], { at: [0, 2, -2], size: 1.3 }),
      group([box(matte('#b8864a'), 70, 3, 14, { at: [0, -1.6, 0], round: 0.3 })]),
      drum('#ff4b6a', { at: [12.6, 4.6, -4], size: 1.5 }),
    ],
  }),
  counts: () => group([drum('#ff4b6a')], { turn: [16, -20, 0] }),
  helps: {
    count: 7,
    sticker: 'balloon',
    hero: () => [
      ...sleepers(ROW),
      nico([0.9, 2.7, 1.2], [0, 24, -6], { pose: 'cheer', face: { mood: 'laugh' } }),
      pill('#fff4e2', 0.05, 1.4, { at: [-0.1, 5.3, 1.2], turn: [0, 0, 10] }),
    ],
    action: () => balloon('#ff4b6a', { at: [1.9, 5.6, 0.8], size: 1.05 }),
    strikes: [0.9, 5.4, 1],
  },
  hurts: {
    count: 6,
    change: -1,
    sticker: 'push',
    hero: () => [
      ...sleepers(ROW),
      nico([2.2, 2.4, 1.4], [0, 30, -44], { pose: 'fall', face: { mood: 'scared' } }),
    ],
    action: () =>
      group(
        [
          box(gloss('#ffffff'), 1.2, 1.5, 0.8, { round: 0.34 }),
          ...[-0.5, -0.16, 0.18, 0.52].map((y) =>
            pill(gloss('#ffffff'), 0.2, 1.2, { at: [0.9, y, 0], turn: [0, 0, 90] }),
          ),
          pill(gloss('#ffffff'), 0.22, 1, { at: [0.2, 0.95, 0.1], turn: [0, 0, -30] }),
          ball(gold(), [0.5, 0.9, 0.6], { at: [-0.9, 0, 0] }),
          pill(matte('#7a4bd8'), 0.5, 5, { at: [-3.2, 0, 0], turn: [0, 0, 90] }),
        ],
        { at: [-1.2, 3.9, 1.4], turn: [0, 0, -4], size: 0.95 },
      ),
    strikes: [-1.4, 4.2, 1.4],
  },
  strongest: {
    count: 0,
    change: -7,
    sticker: 'reset',
    hero: () => [
      ...sleepers(ROW, 'wow'),
      nico([0.4, 4, 1.6], [0, 0, 14], { pose: 'fall', face: { mood: 'scared' } }),
    ],
    action: () => [
      drum('#ff4b6a', { at: [-2.2, 1.1, 3.4], turn: [16, 0, 0], size: 1.75 }),
      ...[-0.8, 0.8].map((x) =>
        group([pill(matte('#f0c890'), 0.14, 2.2, { at: [0, 1, 0] }), ball(matte('#ffffff'), 0.32)], {
          at: [-2.2 + x, 3.3 + (x > 0 ? 0.5 : 0), 3.8],
          turn: [0, 0, x * -34],
        }),
      ),
      ...[0.9, 1.4, 1.9].map((size) =>
        ring(gloss('#ffd23f'), size, 0.09, { at: [-2.2, 3.1, 3], arc: 70, turn: [0, 0, 55] }),
      ),
    ],
    strikes: [-2.4, 3.4, 3.4],
  },
};
