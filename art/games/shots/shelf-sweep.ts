import { figure, type FigureTraits } from '../../figure/figure.ts';
import { rollerBrush, rideOnMachine } from '../../props/machines.ts';
import { barrel, crate } from '../../props/things.ts';
import { createRandom } from '../../studio/random.ts';
import { group, type Point } from '../../studio/solids.ts';
import { broom, shelfProduct, leoTheBoy, supermarketAisle } from '../covers/shelf-sweep.ts';
import { fromBehind, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/**
 * Creates `count` products that lie around between `left` and `right`, and between `near` and `back`. With a
 * `height`, some of them are above the floor, up to this height.
 */
const mess = (
  seed: string,
  count: number,
  [left, right]: readonly [number, number],
  [near, back]: readonly [number, number],
  height = 0,
) => {
  const random = createRandom(seed);
  return Array.from({ length: count }, (_, i) =>
    shelfProduct(i, {
      at: [random(left, right), 0.2 + random(0, height) * random(0, 1), random(back, near)],
      turn: [random(0, 360), random(0, 360), random(0, 360)],
      size: random(0.9, 1.2),
    }),
  );
};
const boy = (at: Point, turn: number, traits: FigureTraits) =>
  figure({ ...leoTheBoy, pose: 'push', ...traits }, { at, turn: [0, turn, 0], size: 1.1 });

export const shots: GameScreenshotScenes = {
  view: fromBehind(13, [0, 2.8, -2]),
  drawPlace: () => [group(supermarketAisle(8.6), { at: [0, 0, 1] })],
  drawCounterIcon: () => shelfProduct(1, { at: [0, -0.6, 0], turn: [0, -20, 8] }),
  helps: {
    counterValue: 340,
    counterChange: -400,
    sticker: 'nightcrew',
    bubbleSide: 'right',
    drawHero: () => [
      boy([-2.3, 0, 1], 150, { pose: 'cheer' }),
      group([broom(2.6, { at: [0, 0, 0] })], { at: [-3.4, 0, 0], turn: [0, 160, 0] }),
      ...mess('a', 40, [-4, 0], [-3, -13]),
    ],
    drawAction: () => [
      rideOnMachine(
        '#ff8a1f',
        rollerBrush('#3f8fe0', '#ffffff', 3, 0.5, { at: [0, 0.5, 2] }),
        figure({
          hat: 'cap',
          hatColour: '#ff4436',
          topColour: '#3b5a8a',
          pose: 'hold',
          face: { mood: 'glad' },
        }),
        { at: [2.2, 0, 0], turn: [0, 190, 0], size: 1.05 },
      ),
      ...mess('b', 16, [0.6, 3.8], [-3.4, -4.6], 1.2),
    ],
    bubbleTarget: [2.2, 3, 0],
  },
  hurts: {
    counterValue: 420,
    counterChange: 80,
    sticker: 'crate',
    drawHero: () => [
      boy([2.2, 0, 1.2], 30, {
        pose: 'shrug',
        face: { mood: 'wow', eyes: 'wide', lookDirection: [-1, 0.4] },
      }),
      ...mess('c', 50, [-4, 3], [3, -10]),
    ],
    drawAction: () => [
      crate('#d99a55', { at: [-1.6, 2.2, 0.4], turn: [20, 30, 34], size: 1.7 }),
      ...mess('d', 26, [-3.8, 0.8], [2, -1], 4),
    ],
    bubbleTarget: [-1.6, 3, 0.6],
  },
  strongest: {
    counterValue: 2000,
    counterChange: 1580,
    sticker: 'bigspill',
    drawHero: () => [
      boy([1.8, 1, 2], 20, { pose: 'fall', face: { mood: 'scared' } }),
      ...mess('e', 150, [-4.2, 4.2], [4, -12], 2.4),
    ],
    drawAction: () => [
      barrel('#3f8fe0', { at: [-1.4, 2.4, -0.6], turn: [80, 20, 40], size: 1.9 }),
      ...mess('f', 40, [-4, 4], [1, -4], 7),
    ],
    bubbleTarget: [-1.4, 3.4, 0],
  },
};
