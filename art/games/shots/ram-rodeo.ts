import type { Figure } from '../../figure/figure.ts';
import { puffs } from '../../props/puffs.ts';
import { ram } from '../../props/ramCar.ts';
import { wreckingBall } from '../../props/wreckingBall.ts';
import { gloss, glow } from '../../studio/paint.ts';
import { ball, box, group, type Point, ring } from '../../studio/solids.ts';
import { bang, light } from '../covers/ram-rodeo.ts';
import { fromTop, type Shots } from '../Shots.ts';

const DRIVERS: readonly (readonly [string, Figure])[] = [
  ['#ff9a1f', { hair: 'mohawk', hairColour: '#3fe0a0', top: '#ff3f7a' }],
  ['#2f9bff', { colour: '#ffd9e6', ears: 'cat', snout: 'cat' }],
  ['#ff3f7a', { colour: '#8fd14f', ears: 'frog' }],
  ['#fff0d0', { hair: 'buns', hairColour: '#7a3ff2', top: '#ffcf33' }],
  ['#3fc96a', { colour: '#c98a63', hair: 'spiky', hairColour: '#2a1a2e', top: '#2f9bff' }],
];
const bumper = (i: number, at: Point, turn: number, traits: Figure = {}, size = 0.85) => {
  const [colour, driver] = DRIVERS[i] ?? ['#ff9a1f', {}];
  return ram(
    colour,
    { mood: i % 2 ? 'wow' : 'angry' },
    { ...driver, ...traits },
    { at, turn: [0, turn, 0], size },
  );
};

export const shots: Shots = {
  view: fromTop(17, [0, 0, -1.6]),
  place: () => ({
    light,
    sky: ['#0d2b3f', '#0f6b6b', '#3fe0a0'],
    haze: { colour: '#0d2b3f', from: 60, to: 200, most: 0.3 },
    things: [
      group([
        box(gloss('#17304f'), 70, 1, 60, { at: [0, -0.7, 0] }),
        ball(gloss('#5b35b8'), [10.4, 0.3, 8.6], { at: [0, -0.2, 0] }),
        ring(gloss('#3fe0a0'), 10.4, 0.5, { at: [0, 0.3, 0], turn: [90, 0, 0], size: [1, 0.83, 1] }),
        ring(gloss('#7a55d8'), 3.4, 0.14, { at: [0, 0.06, 0.6], turn: [90, 0, 0] }),
        ...Array.from({ length: 18 }, (_, i) =>
          ball(glow(['#3fe0a0', '#ffe27a', '#ff8ac4'][i % 3] ?? '', 1), 0.3, {
            at: [Math.cos(i * 0.349) * 11.4, 0.5, Math.sin(i * 0.349) * 9.5],
          }),
        ),
        bumper(3, [-7.2, 0, 2], 120),
        bumper(4, [7, 0, -2.6], -60),
      ]),
    ],
  }),
  counts: () => ram('#ff9a1f', { mood: 'angry' }, DRIVERS[0]?.[1] ?? {}, { turn: [10, 30, 0] }),
  helps: {
    count: 6,
    sticker: 'nitro',
    hero: () => [
      bumper(1, [3.5, 0.5, 1.6], 250, { pose: 'fall', face: { mood: 'dizzy' } }),
      bang([2, 1.4, 2.2], 0.7),
    ],
    action: () => [
      bumper(0, [-0.9, 0, 1.4], 82, { pose: 'cheer', face: { mood: 'laugh' } }, 1),
      ...[0, 1, 2].map((i) =>
        ball(glow(['#fff3a8', '#ffb01f', '#ff5a1f'][i] ?? '', 0.8), 0.72 - i * 0.14, {
          at: [-3.3 - i * 0.75, 0.9, 1.2],
        }),
      ),
    ],
    strikes: [-1.6, 1.6, 1],
  },
  hurts: {
    count: 4,
    change: -2,
    sticker: 'wrecking',
    hero: () => [
      bumper(0, [3, 1.6, 1], 40, { pose: 'fall', face: { mood: 'scared' } }),
      bumper(2, [2.6, 0.4, 4.2], 140, { pose: 'fall', face: { mood: 'wow' } }),
      bang([0.8, 1.6, 2.4], 0.9),
    ],
    action: () => wreckingBall({ at: [-1.4, 1.6, 2], turn: [-30, 0, 16], size: 1.6 }),
    strikes: [-1.8, 2.6, 1.6],
  },
  strongest: {
    count: 7,
    isGood: true,
    sticker: 'giant',
    hero: () => [
      bumper(1, [4.2, 0, 3.4], 60, { pose: 'cheer', face: { mood: 'scared' } }, 0.7),
      bumper(2, [-4, 0, 4], -60, { pose: 'cheer', face: { mood: 'scared' } }, 0.7),
      puffs('g', '#b89aff', [-2.6, 0.3, 3.8], [2.6, 0.3, 3.8], 9, { size: 0.9 }),
    ],
    action: () => bumper(0, [0, 0, 0.8], 10, { pose: 'cheer', face: { mood: 'laugh' } }, 1.75),
    strikes: [-1, 3, 0.8],
  },
};
