import { figure, type Figure } from '../../figure/figure.ts';
import { brush, rideOn } from '../../props/machines.ts';
import { barrel, crate } from '../../props/things.ts';
import { chance } from '../../studio/chance.ts';
import { group, type Point } from '../../studio/solids.ts';
import { broom, goods, leo, shop } from '../covers/shelf-sweep.ts';
import { fromBehind, type Shots } from '../Shots.ts';

/** Things on the floor, except at these places. */
const mess = (
  seed: string,
  count: number,
  [left, right]: readonly [number, number],
  [near, back]: readonly [number, number],
  high = 0,
) => {
  const any = chance(seed);
  return Array.from({ length: count }, (_, i) =>
    goods(i, {
      at: [any(left, right), 0.2 + any(0, high) * any(0, 1), any(back, near)],
      turn: [any(0, 360), any(0, 360), any(0, 360)],
      size: any(0.9, 1.2),
    }),
  );
};
const boy = (at: Point, turn: number, traits: Figure) =>
  figure({ ...leo, pose: 'push', ...traits }, { at, turn: [0, turn, 0], size: 1.1 });

export const shots: Shots = {
  view: fromBehind(13, [0, 2.8, -2]),
  place: () => [group(shop(8.6), { at: [0, 0, 1] })],
  counts: () => goods(1, { at: [0, -0.6, 0], turn: [0, -20, 8] }),
  helps: {
    count: 340,
    change: -400,
    sticker: 'nightcrew',
    bubble: 'right',
    hero: () => [
      boy([-2.3, 0, 1], 150, { pose: 'cheer' }),
      group([broom(2.6, { at: [0, 0, 0] })], { at: [-3.4, 0, 0], turn: [0, 160, 0] }),
      ...mess('a', 40, [-4, 0], [-3, -13]),
    ],
    action: () => [
      rideOn(
        '#ff8a1f',
        brush('#3f8fe0', '#ffffff', 3, 0.5, { at: [0, 0.5, 2] }),
        figure({ hat: 'cap', hatColour: '#ff4436', top: '#3b5a8a', pose: 'hold', face: { mood: 'glad' } }),
        { at: [2.2, 0, 0], turn: [0, 190, 0], size: 1.05 },
      ),
      ...mess('b', 16, [0.6, 3.8], [-3.4, -4.6], 1.2),
    ],
    strikes: [2.2, 3, 0],
  },
  hurts: {
    count: 420,
    change: 80,
    sticker: 'crate',
    hero: () => [
      boy([2.2, 0, 1.2], 30, { pose: 'shrug', face: { mood: 'wow', eyes: 'wide', look: [-1, 0.4] } }),
      ...mess('c', 50, [-4, 3], [3, -10]),
    ],
    action: () => [
      crate('#d99a55', { at: [-1.6, 2.2, 0.4], turn: [20, 30, 34], size: 1.7 }),
      ...mess('d', 26, [-3.8, 0.8], [2, -1], 4),
    ],
    strikes: [-1.6, 3, 0.6],
  },
  strongest: {
    count: 2000,
    change: 1580,
    sticker: 'bigspill',
    hero: () => [
      boy([1.8, 1, 2], 20, { pose: 'fall', face: { mood: 'scared' } }),
      ...mess('e', 150, [-4.2, 4.2], [4, -12], 2.4),
    ],
    action: () => [
      barrel('#3f8fe0', { at: [-1.4, 2.4, -0.6], turn: [80, 20, 40], size: 1.9 }),
      ...mess('f', 40, [-4, 4], [1, -4], 7),
    ],
    strikes: [-1.4, 3.4, 0],
  },
};
