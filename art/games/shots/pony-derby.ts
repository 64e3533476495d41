import { fence } from '../../props/outdoors.ts';
import { pony } from '../../props/pony.ts';
import { puffs } from '../../props/puffs.ts';
import { wreath } from '../../props/wreath.ts';
import { felt, matte } from '../../studio/paint.ts';
import { ball, box, group, type Point } from '../../studio/solids.ts';
import { cloverPony, pearlPony, grandstand, thunderPony } from '../covers/pony-derby.ts';
import { fromCorner, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const dust = (seed: string, x: number, z: number, count = 8) =>
  puffs(seed, '#ffc4d4', [x, 0.2, z], [x - 3, 0.6, z], count, { size: 0.9 });
const smallPony = (ponyModel: ReturnType<typeof pony>, at: Point) => group([ponyModel], { at, size: 0.8 });
/** A wing of three feathers on each side of the saddle. */
const wings = (at: Point) =>
  [-1, 1].flatMap((side) =>
    [0, 1, 2].map((i) =>
      ball(felt('#ffffff'), [1.5 - i * 0.25, 0.3, 0.5], {
        at: [at[0] - 0.5 - i * 0.4, at[1] + 2.5 + i * 0.15, at[2] + side * (1.1 + i * 0.25)],
        turn: [side * -20, side * 40, 34 + i * 10],
      }),
    ),
  );

export const shots: GameScreenshotScenes = {
  view: fromCorner(15, [0, 2, 0]),
  drawPlace: () => [
    box(matte('#7acc5a'), 90, 1, 90, { at: [0, -0.6, 0] }),
    box(matte('#d9587f'), 90, 1, 11.4, { at: [0, -0.5, 0.4] }),
    ...[-2, 1, 4].map((z) => box('#ffd6e2', 90, 0.06, 0.2, { at: [0, 0.02, z], edgeRadius: 0.02 })),
    fence(60, '#ffffff', { at: [0, 0, -5.4], size: [1, 1.2, 1] }),
    fence(60, '#ffffff', { at: [0, 0, 6.4], size: [1, 1.2, 1] }),
    group([grandstand()], { at: [-6, 0, 1.5] }),
  ],
  drawCounterIcon: () => group([cloverPony(1, 'ride')], { turn: [0, -20, 0] }),
  helps: {
    counterValue: 340,
    counterChange: 50,
    sticker: 'gallop',
    drawHero: () => [
      smallPony(thunderPony(), [-4.6, 0, -3.4]),
      smallPony(pearlPony, [-3, 0, 5.2]),
      dust('t', -6.6, -3.4, 5),
    ],
    drawAction: () => [smallPony(cloverPony(1, 'ride'), [1.4, 0, 0.8]), dust('c', -0.6, 1, 12)],
    bubbleTarget: [0.6, 2.6, 0.8],
  },
  hurts: {
    counterValue: 640,
    counterChange: 300,
    isGood: true,
    sticker: 'charge',
    bubbleSide: 'right',
    drawHero: () => [smallPony(thunderPony(), [-5.4, 0, 3.4]), smallPony(pearlPony, [-6, 0, -3.4])],
    drawAction: () => [
      smallPony(cloverPony(1, 'ride'), [3.2, 0, -2]),
      smallPony(cloverPony(-0.6, 'cheer'), [-0.4, 0, 0.8]),
      smallPony(cloverPony(0.6, 'ride'), [3.4, 0, 3.4]),
      dust('a', -1.6, -0.6, 10),
      dust('b', -1.8, 2.4, 10),
    ],
    bubbleTarget: [2.4, 2.4, 0],
  },
  strongest: {
    counterValue: 1640,
    counterChange: 1000,
    isGood: true,
    sticker: 'pegasus',
    bubbleSide: 'right',
    drawHero: () => [
      smallPony(thunderPony(), [-4.6, 0, -2.6]),
      smallPony(pearlPony, [4.6, 0, 4.8]),
      wreath({ at: [9, 2, -2], turn: [0, 38, 0], size: 1.2 }),
    ],
    drawAction: () => [
      group([cloverPony(1, 'cheer')], { at: [-0.6, 1.6, 2], turn: [0, 0, 12], size: 0.95 }),
      ...wings([-0.6, 1.5, 2]),
    ],
    bubbleTarget: [0.4, 3.6, 2],
  },
};
