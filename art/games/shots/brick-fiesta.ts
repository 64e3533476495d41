import { figure, type Figure } from '../../figure/figure.ts';
import { mirrorBall } from '../../props/mirrorBall.ts';
import { confetti } from '../../props/things.ts';
import { balloon } from '../../props/treasures.ts';
import { gloss, glow } from '../../studio/paint.ts';
import { ball, box, group } from '../../studio/solids.ts';
import { desk, guests, light, wall } from '../covers/brick-fiesta.ts';
import { heroes } from '../heroes.ts';
import { fromCorner, type Shots } from '../Shots.ts';

const TILES = ['#ff4fa0', '#ffd23f', '#2fd0e0', '#7a3ff2'];
/** Guests all over the floor, but for those places. */
const dancers = (free: readonly (readonly [number, number, number])[], change: Figure = {}) =>
  [-6.4, -3.2, 0, 3.2, 6.4].flatMap((x, i) =>
    [-1.6, 1.4, 4.4].flatMap((z, row) =>
      free.some(([a, b, away]) => Math.hypot(x - a, z - b) < away)
        ? []
        : [
            figure(
              { ...guests[(i + row * 2) % guests.length], ...change },
              { at: [x + (row % 2) * 0.9, 0.1, z], turn: [0, 30 + ((i * 37) % 40) - 20, 0], size: 0.78 },
            ),
          ],
    ),
  );
const dott = (mood: 'laugh' | 'wow') =>
  group(
    [
      desk([0, 0, 0]),
      figure({ ...heroes.dott, pose: 'cheer', face: { mood } }, { at: [0, 0.4, -1.2], size: 1.1 }),
    ],
    {
      at: [-3.6, 0, -5.2],
      turn: [0, 20, 0],
    },
  );

export const shots: Shots = {
  view: fromCorner(15, [0, 2.2, 0]),
  place: () => ({
    light,
    sky: ['#3a0a4a', '#a01f8a', '#ff5fb0'],
    haze: { colour: '#a01f8a', from: 70, to: 200, most: 0.3 },
    things: [
      group([
        box(gloss('#4a1670'), 70, 1, 70, { at: [0, -0.6, 0] }),
        ...Array.from({ length: 60 }, (_, i) => {
          const colour = TILES[(i + Math.floor(i / 10)) % 4] ?? '';
          return box(i % 3 ? gloss(colour) : glow(colour, 0.35), 1.86, 0.2, 1.86, {
            at: [((i % 10) - 4.5) * 1.95, 0, (Math.floor(i / 10) - 2) * 1.95],
            round: 0.08,
          });
        }),
      ]),
      wall(16, 5, [0, 0, -8.4]),
      group([wall(12, 5, [0, 0, 0])], { at: [-12, 0, 0], turn: [0, 90, 0] }),
    ],
  }),
  counts: () => figure({ ...guests[0] }),
  helps: {
    count: 38,
    change: 1,
    sticker: 'float',
    hero: () => [dott('laugh'), ...dancers([[2.4, 2.4, 1.9]])],
    action: () => [
      figure({ ...guests[3], pose: 'fly' }, { at: [2.4, 2.3, 2], turn: [0, 40, 10], size: 0.95 }),
      balloon('#ffd23f', { at: [4.2, 5.2, 1], turn: [0, 40, 0], size: 0.8 }),
      ball('#2a0f4a', [1.2, 0.03, 0.9], { at: [2.4, 0.14, 2] }),
    ],
    strikes: [2, 4, 2.4],
  },
  hurts: {
    count: 39,
    isGood: true,
    sticker: 'giant',
    hero: () => [dott('wow'), ...dancers([[0.6, 1.4, 3]], { pose: 'cheer' })],
    action: () =>
      figure({ ...guests[1], pose: 'cheer' }, { at: [0.8, 0.1, 1.6], turn: [0, 40, 0], size: 1.9 }),
    strikes: [0, 4.4, 1.6],
  },
  strongest: {
    count: 54,
    isGood: true,
    sticker: 'headliner',
    hero: () => dancers([[-0.4, 0.2, 2.6]], { pose: 'cheer' }),
    action: () => [
      group(
        [
          desk([0, 0, 0]),
          figure(
            { ...guests[3], wears: 'headset', wearsColour: '#ffd23f', pose: 'cheer' },
            { at: [0, 0.5, -1.2], size: 1.15 },
          ),
        ],
        { at: [-0.2, 0.1, 0.6], turn: [0, 38, 0] },
      ),
      mirrorBall(2, { at: [3.2, 4.6, -1], size: 0.9 }),
      confetti('h', 50, [5, 2.4, 3], TILES, { at: [0.4, 3.4, 1] }),
    ],
    strikes: [-1, 3.4, 0.6],
  },
};
