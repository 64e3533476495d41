import { figure } from '../../figure/figure.ts';
import { puffs } from '../../props/puffs.ts';
import { passengerWagon } from '../../props/steamTrain.ts';
import { crown } from '../../props/treasures.ts';
import { glass, gloss, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, ring } from '../../studio/solids.ts';
import { wagonColours, railPassenger, puffTheEngine, valley } from '../covers/rail-rumble.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const wagon = (i: number, x: number, guests: readonly number[]) =>
  passengerWagon(
    wagonColours[i] ?? '',
    guests.map((who) => group([railPassenger(who)], { turn: [0, -90, 0] })),
    {
      at: [x, 0, 0],
      turn: [0, 90, 0],
      size: 0.92,
    },
  );
const locomotive = (x: number) => group([puffTheEngine], { at: [x, 0, 0], turn: [0, 74, 0], size: 0.92 });
const steam = (at: Point, count = 10) => puffs('st', '#ffffff', [0, 0, 0], [-6, 1.6, -1], count, { at });
const waves = (at: Point, size: number) =>
  figure(
    { hair: 'tail', hairColour: '#ff8a3a', topColour: '#ff5f8a', pose: 'cheer', face: { mood: 'laugh' } },
    { at, size },
  );

export const shots: GameScreenshotScenes = {
  view: fromSide(15, [0, 3.2, 0]),
  drawPlace: () => [
    group(valley(), { at: [0, 1, -6], size: 1.3 }),
    box(matte('#c9a08a'), 60, 0.7, 4, { at: [0, -0.4, 0], edgeRadius: 0.1 }),
    ...Array.from({ length: 9 }, (_, i) => [
      box(matte('#b8705a'), 1.5, 9, 3.4, { at: [(i - 4) * 5.4, -5, 0], edgeRadius: 0.1 }),
      ring(matte('#b8705a'), 2.3, 0.5, { at: [(i - 4) * 5.4 + 2.7, -3.4, 1.2], arc: 180 }),
    ]).flat(),
  ],
  drawCounterIcon: () => group([puffTheEngine], { turn: [10, 40, 0] }),
  helps: {
    counterValue: 128,
    sticker: 'standard',
    drawHero: () => [
      locomotive(4.6),
      steam([5.8, 5, 0], 8),
      wagon(1, -4.6, [1, 2]),
      wagon(2, -8.4, [0, 3, 1]),
    ],
    drawAction: () => [wagon(0, -0.6, [3]), waves([-0.9, 1.4, 1.3], 0.8)],
    bubbleTarget: [-1, 3, 1.2],
  },
  hurts: {
    counterValue: 131,
    isGood: true,
    sticker: 'dome',
    bubbleSide: 'right',
    drawHero: () => [
      wagon(0, 4, [0, 1]),
      wagon(1, -4.4, [1, 2]),
      wagon(3, -8.2, [0, 3]),
      wagon(2, 7.8, [2, 3]),
    ],
    drawAction: () => [
      wagon(2, -0.2, [0, 2]),
      ball(glass('#9fe4ff', 0.5), [2, 2.1, 1.5], { at: [-0.2, 3.3, 0.2] }),
      ring(gold(), 1.85, 0.2, { at: [-0.2, 3.1, 0.2], turn: [90, 0, 0] }),
      waves([-0.2, 3.1, 0.3], 0.55),
    ],
    bubbleTarget: [1.2, 4.4, 0.4],
  },
  strongest: {
    counterValue: 150,
    isGood: true,
    sticker: 'cab',
    drawHero: () => [wagon(0, -4.4, [0, 1, 2]), wagon(1, -8.2, [3, 2])],
    drawAction: () => [
      locomotive(0.8),
      waves([-0.9, 2.3, 1.3], 0.9),
      crown(gold(), undefined, { at: [-0.9, 5.3, 1.3], size: 0.42 }),
      pill(gloss('#ffc83d'), 0.24, 1, { at: [0.9, 4.8, 0.6] }),
      steam([2.6, 5, 0.4], 16),
    ],
    bubbleTarget: [-1.2, 4, 1.2],
  },
};
