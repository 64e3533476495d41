import { figure, type Figure } from '../../figure/figure.ts';
import { jetpack } from '../../props/jetpack.ts';
import { monsterTruck } from '../../props/monsterTruck.ts';
import { sun } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { far } from '../../studio/bake.ts';
import { gloss, glow } from '../../studio/paint.ts';
import { group, type Point, ring } from '../../studio/solids.ts';
import { barrier, roll, rosa, street } from '../covers/dawnrun-town.ts';
import { fromBehind, type Shots } from '../Shots.ts';

const nella = (at: Point, turn: Point, traits: Figure) =>
  figure({ ...rosa, ...traits }, { at, turn, size: 1.05 });

export const shots: Shots = {
  view: fromBehind(13, [0, 2.8, -2]),
  place: () => [
    group([street(0)], { at: [0, 0, 4] }),
    group([street(0)], { at: [0, -0.01, -36] }),
    far(sun('#ffd34d', { at: [0, 5, -70], size: 6 })),
    barrier([-3.1, 0, -13]),
    barrier([0, 0, -20]),
  ],
  counts: () => roll([0, 0, 0], 20, 1),
  helps: {
    count: 640,
    change: 150,
    sticker: 'jetpack',
    hero: () => [
      nella([0.9, 2, -1], [14, 180, 8], { pose: 'fly' }),
      barrier([3.1, 0, -4]),
      barrier([0, 0, -6]),
      roll([2.6, 3.4, 0], 40, 1.4),
    ],
    action: () => [
      jetpack('#ff3b4a', undefined, { at: [0.85, 3.1, 0.6], turn: [10, 0, 8], size: 0.85 }),
      puffs('j', '#ffffff', [0.9, 1, 0.6], [0.4, 0, 3], 8),
    ],
    strikes: [0.4, 3.3, 0.6],
  },
  hurts: {
    count: 470,
    change: -80,
    sticker: 'truck',
    hero: () => [
      nella([2.6, 1.4, 1.6], [0, 160, 50], { pose: 'fall' }),
      roll([4, 3.4, 0.4], 40, 1.4),
      roll([1.6, 3.9, 0.8], 110, 1.4),
      roll([3.8, 0.6, 2.4], 10, 1.4),
    ],
    action: () =>
      monsterTruck('#8a3fd0', { mood: 'laugh' }, { at: [-1.5, 0, -1.6], turn: [0, 10, 0], size: 1.15 }),
  },
  strongest: {
    count: 0,
    change: -470,
    sticker: 'warp',
    hero: () => nella([0, 0.9, -1], [-16, 200, 24], { pose: 'fall' }),
    action: () =>
      group(
        ['#ff4b5c', '#ff9a1f', '#ffe23f', '#3fc96a', '#3f9bff', '#8a5cf0'].map((colour, i) =>
          ring(i % 2 ? gloss(colour) : glow(colour, 0.25), 1.5 + i * 0.52, 0.27, { at: [0, 0, -i * 0.5] }),
        ),
        { at: [0, 2.2, -2.4] },
      ),
    strikes: [-1.9, 3.6, -2.4],
  },
};
