import { figure, type FigureTraits } from '../../figure/figure.ts';
import { dinnerFork } from '../../props/dinnerFork.ts';
import { hand } from '../../props/hand.ts';
import { puffs, splash } from '../../props/puffs.ts';
import { flungThings } from '../../props/blast.ts';
import { lighter, matte } from '../../studio/paint.ts';
import { box, group, type Point } from '../../studio/solids.ts';
import { stomach, unfinishedCottage, light, meatball } from '../covers/cottage-jam.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const brick = (at: Point = [0, 0, 0], turn = 0, size = 1) =>
  box(matte(lighter('#d9704b', 0.08)), 1.1 * size, 0.6 * size, 0.6 * size, {
    at,
    turn: [0, 0, turn],
    edgeRadius: 0.12,
  });
const tom = (at: Point, traits: FigureTraits, turn: Point = [0, 0, 0]) =>
  figure({ ...heroes.tom, ...traits }, { at, turn, size: 0.8 });

export const shots: GameScreenshotScenes = {
  view: fromSide(14, [0, 4, 0]),
  drawPlace: () => ({
    light,
    sky: ['#f0607a', '#ff9aa8', '#ffd0c9'],
    haze: { colour: '#ffd0c9', from: 60, to: 200, most: 0.3 },
    things: [group(stomach(10)), meatball([0, -3.4, -0.4], 4.6)],
  }),
  drawCounterIcon: () => group([brick([0, 0, 0], 0, 2)], { turn: [22, -30, 0] }),
  helps: {
    counterValue: 52,
    counterChange: 30,
    sticker: 'delivery',
    bubbleSide: 'right',
    drawHero: () => [
      unfinishedCottage(0.6, { at: [-1.4, 1, -0.4], size: 1.15 }),
      tom([-1.6, 3.1, 0.2], { pose: 'cheer', face: { mood: 'laugh', lookDirection: [1, 0.6] } }, [0, 24, 0]),
      ...[0, 1, 2].map((i) => brick([2.9 + (i % 2) * 0.3, 0.9 + i * 0.55, 1.4], i * 4 - 4)),
    ],
    drawAction: { at: [3.1, 4.1, 1], size: 0.95 },
  },
  hurts: {
    counterValue: 47,
    counterChange: -5,
    sticker: 'fork',
    drawHero: () => [
      unfinishedCottage(1, { at: [1, 1, -0.6], turn: [0, -10, 5], size: 1.05 }),
      tom([3.7, 1, 1.6], { pose: 'fall', face: { mood: 'scared' } }, [0, -20, -14]),
      brick([-2.6, 1.3, 2], 24),
      brick([-0.6, 0.9, 2.6], -14),
      brick([-3, 3.4, 1.4], 60),
    ],
    drawAction: () => [
      dinnerFork({ at: [-1.7, 3.4, 1.8], turn: [0, 0, 14], size: 1.1 }),
      brick([-1.9, 2, 2.2], 12),
      puffs('f', '#ffe0c8', [-2.4, 1, 2], [-0.4, 1.2, 2], 6, { size: 0.7 }),
    ],
    bubbleTarget: [-1.8, 3.6, 1.8],
  },
  strongest: {
    counterValue: 0,
    counterChange: -47,
    sticker: 'doctor',
    drawHero: () => [
      tom([-1.5, 1, 1.4], { pose: 'shrug', face: { mood: 'wow', lookDirection: [1, 1] } }),
      splash('s', '#ffc85a', 1.1, { at: [-4.2, -0.6, 1.6] }),
    ],
    drawAction: () => [
      flungThings('b', 9, 3, () => brick(), { at: [0.4, 3.6, 0.6] }),
      unfinishedCottage(1, { at: [0.9, 3.2, 2.4], turn: [0, -10, 10], size: 0.85 }),
      hand(undefined, '#7fd8ff', { at: [3.3, 5.9, 1.4], turn: [0, 0, 138], size: 1.9 }),
    ],
    bubbleTarget: [2, 6, 1.4],
  },
};
