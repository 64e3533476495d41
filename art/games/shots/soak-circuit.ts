import { figure, type FigureTraits } from '../../figure/figure.ts';
import { boxingGlove } from '../../props/boxingGlove.ts';
import { levelArrows } from '../../props/signs.ts';
import { cloud, pool } from '../../props/outdoors.ts';
import { splash } from '../../props/puffs.ts';
import { flag } from '../../props/things.ts';
import { whirlpool } from '../../props/weather.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { gloss, matte, metal, paint, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import { fromBehind, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const pad = (colour: string, at: Point, width = 4.4, length = 3.4) =>
  box(gloss(colour), width, 0.8, length, { at: [at[0], at[1] - 0.4, at[2]], edgeRadius: 0.28 });
const roller = (z: number, turn: number) =>
  pill(striped(gloss('#ff4b3a'), '#ffffff', 'rows', 0.6), 0.6, 4.6, {
    at: [0, -0.5, z],
    turn: [90, turn, 0],
  });
const bo = (at: Point, traits: FigureTraits, turn: Point = [0, 180, 0]) =>
  figure({ ...heroes.bo, ...traits }, { at, turn });

export const shots: GameScreenshotScenes = {
  view: fromBehind(13, [0, 2.8, -2]),
  drawPlace: () => [
    withoutShadow(pool('#12b3e6', 140, 100, { at: [0, -1.3, -40] })),
    withoutShadow(cloud('w1', '#fff4f0', { at: [-22, 9, -80], size: 4 })),
    withoutShadow(cloud('w2', '#ffe8f0', { at: [26, 10, -82], size: 4 })),
    roller(-4, 90),
    pad('#7a3ff2', [0, 0, -8]),
    roller(-12, 90),
    pad('#3fd07a', [0, 0, -16]),
    pad('#ffffff', [0, 0, -22]),
    pad('#ff4b3a', [0, 0.6, -29], 6),
    flag('#ffd21f', { at: [0, 0.6, -29], size: 2 }),
    // The wall with the gloves.
    box(paint('#7a3ff2'), 1.4, 4, 9, { at: [-6.4, 0.2, -4], edgeRadius: 0.4 }),
    ...[-1, 1].map((side) =>
      post(striped('#ffffff', '#ff4b3a', 'rows', 0.6), 0.3, 0.3, 5, { at: [side * 4.6, -1.5, -14] }),
    ),
  ],
  drawCounterIcon: () => group([pad('#ffd21f', [0, 0, 0], 2.6, 2.2)], { turn: [26, -32, 0] }),
  helps: {
    counterValue: 17,
    counterChange: 10,
    sticker: 'up10',
    drawHero: () => [pad('#ffd21f', [0, 0, 0]), bo([0, 0.9, -1.6], { pose: 'fly' })],
    drawAction: () => [
      ring(gloss('#2fd06a'), 2.5, 0.4, { at: [0, 1.6, -5] }),
      levelArrows('up', ['#1fa84f', '#2fd06a', '#8fe04a'], { at: [2.9, 1.5, -1.6], size: 1.1 }),
    ],
  },
  hurts: {
    counterValue: 16,
    counterChange: -1,
    sticker: 'punch',
    drawHero: () => [
      pad('#ffd21f', [0, 0, 0]),
      bo([2.4, 1, 0], { pose: 'fall', face: { mood: 'wow' } }, [0, 150, -40]),
      splash('s', '#9fe8ff', 1.4, { at: [4.4, -1.2, 0.4] }),
    ],
    drawAction: () => boxingGlove('#ff2f3f', 4.4, { at: [-0.9, 1.5, -0.4], size: 1.2 }),
  },
  strongest: {
    counterValue: 0,
    counterChange: -16,
    sticker: 'reset',
    drawHero: () => [
      group(
        [
          whirlpool('#1583c9', '#9fe8ff'),
          ring(metal('#e4eaf6'), 0.84, 0.15, { at: [0, 0, 0.34] }),
          ball(matte('#0a1430'), [0.78, 0.78, 0.1], { at: [0, 0, 0.4] }),
        ],
        { at: [0.5, -0.1, 0], turn: [-64, 0, 0], size: 2.1 },
      ),
      bo([-1.7, -1.1, 0.9], { pose: 'cheer', face: { mood: 'scared' } }, [0, 16, 20]),
      splash('d', '#9fe8ff', 1.2, { at: [-1.7, -0.7, 1.3] }),
    ],
    drawAction: () => [
      group(
        [
          post(matte('#3a3f5a'), 0.95, 1.15, 0.8, { at: [0, -0.9, 0], edgeRadius: 0.16 }),
          post(matte('#525a80'), 1.5, 1.5, 0.34, { at: [0, -0.15, 0], edgeRadius: 0.14 }),
          ring(metal('#e4eaf6'), 0.3, 0.1, { at: [0, 0.42, 0] }),
        ],
        { at: [2.3, 3.7, 0.4], turn: [-12, 0, -12], size: 1.05 },
      ),
      // The bath plug's chain is made of balls. A chain of links would look like an anchor's.
      ...Array.from({ length: 15 }, (_, i) =>
        ball(metal('#e4eaf6'), 0.2, { at: [2.5 + i * 0.13, 4.4 + i * 0.46, 0.4] }),
      ),
      ...[0, 1, 2, 3].map((i) =>
        ball(gloss('#bff0ff'), [0.14, 0.22, 0.14], { at: [1.6 + (i % 2) * 0.7, 2.2 - i * 0.36, 0.6] }),
      ),
    ],
    bubbleTarget: [2.2, 3.8, 0.4],
  },
};
