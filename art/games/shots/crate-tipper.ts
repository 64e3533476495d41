import { figure, type FigureTraits } from '../../figure/figure.ts';
import { boxingGlove } from '../../props/boxingGlove.ts';
import { levelArrows } from '../../props/signs.ts';
import { crate } from '../../props/things.ts';
import { portal } from '../../props/tools.ts';
import { gloss, matte } from '../../studio/paint.ts';
import { box, group, type Point } from '../../studio/solids.ts';
import { crateWithFace } from '../covers/crate-tipper.ts';
import { heroes } from '../heroes.ts';
import {
  convertCornerViewToScenePoint,
  fromCorner,
  type GameScreenshotScenes,
} from '../GameScreenshotScenes.ts';

const SIZE = 2.3;
const pile = (right: number, height: number, near = 0) =>
  Array.from({ length: height }, (_, i) =>
    crate(['#d99a55', '#c98a45', '#e0a45a'][(i + height) % 3], {
      at: convertCornerViewToScenePoint(right, i * SIZE, near),
      turn: [0, (i * 17 + height * 11) % 14, 0],
      size: SIZE,
    }),
  );
const bram = (at: Point, traits: FigureTraits, turn: Point = [0, 40, 0]) =>
  figure(
    { ...heroes.bram, stance: { headTurn: [-26, 0, 0] }, ...traits, face: { mouth: 'none', ...traits.face } },
    { at, turn, size: 1.12 },
  );

export const shots: GameScreenshotScenes = {
  view: fromCorner(14.5, [0, 3.9, 0]),
  drawPlace: () => [
    box(matte('#2f5f74'), 40, 1, 40, { at: [4, -0.5, 4] }),
    box(matte('#f7dc3a'), 40, 30, 1, { at: [6, 14, -7.5] }),
    box(matte('#f2cf28'), 1, 30, 40, { at: [-7.5, 14, 6] }),
    ...[-4, 1, 6, 11].map((x) => box(matte('#3a728a'), 0.5, 30, 0.5, { at: [x, 14, -6.8], edgeRadius: 0.1 })),
    ...[-4, 1, 6, 11].map((z) => box(matte('#3a728a'), 0.5, 30, 0.5, { at: [-6.8, 14, z], edgeRadius: 0.1 })),
    box(gloss('#ff8a2f'), 40, 0.4, 2, { at: [6, 5, -6], edgeRadius: 0.12 }),
    box(gloss('#ff8a2f'), 2, 0.4, 40, { at: [-6, 5, 6], edgeRadius: 0.12 }),
    ...[-3, 0.6, 3.4].map((x) => crate('#c98a45', { at: [x, 5.2, -6], size: 1.6 })),
    ...[-2.4, 1.8, 4.4].map((z) => crate('#d99a55', { at: [-6, 5.2, z], size: 1.6 })),
  ],
  drawCounterIcon: () => group([crate('#d99a55', { at: [0, -0.5, 0] })], { turn: [24, -34, 0] }),
  helps: {
    counterValue: 24,
    counterChange: 10,
    sticker: 'up10',
    drawHero: () => [
      ...pile(-2.2, 1),
      ...pile(1, 1),
      ...pile(4.1, 2),
      ...pile(7.1, 3),
      bram(convertCornerViewToScenePoint(1, 3.2), { pose: 'fly', face: { mood: 'laugh' } }),
    ],
    drawAction: () => [
      portal('#2fd06a', { at: convertCornerViewToScenePoint(1, 2.5), turn: [-90, 0, 0], size: 1.6 }),
      levelArrows('up', ['#1fa84f', '#2fd06a', '#8fe04a'], {
        at: convertCornerViewToScenePoint(-1.7, 3.5, 1.4),
        turn: [0, 38, 0],
        size: 1,
      }),
    ],
  },
  hurts: {
    counterValue: 21,
    counterChange: -3,
    sticker: 'bigpunch',
    bubbleSide: 'right',
    drawHero: () => [
      ...pile(-0.4, 1),
      ...pile(3.2, 1),
      ...pile(6.4, 3),
      bram(
        convertCornerViewToScenePoint(-3, 2.2, 0.6),
        { pose: 'fall', face: { mood: 'dizzy' } },
        [0, 40, 34],
      ),
    ],
    // The glove flies from the high pile over the low ones and hits the hero.
    drawAction: () =>
      boxingGlove('#ff3d4f', 2.65, {
        at: convertCornerViewToScenePoint(0.3, 4, 0.4),
        turn: [0, 218.7, 0],
        size: 1.7,
      }),
  },
  strongest: {
    counterValue: 0,
    counterChange: -21,
    sticker: 'reset',
    drawHero: () => [
      bram(convertCornerViewToScenePoint(0, 3, 2.4), { pose: 'fall', face: { mood: 'scared' } }, [0, 40, 20]),
    ],
    drawAction: () => [
      crateWithFace('scared', {
        at: convertCornerViewToScenePoint(-3, 0.3, 2),
        turn: [0, 34, 24],
        size: SIZE,
      }),
      crateWithFace('dizzy', {
        at: convertCornerViewToScenePoint(0.6, 0, 3.4),
        turn: [0, 30, -14],
        size: SIZE,
      }),
      crateWithFace('wow', {
        at: convertCornerViewToScenePoint(3.2, 1.4, 0.8),
        turn: [0, 44, -40],
        size: SIZE,
      }),
      crateWithFace('scared', {
        at: convertCornerViewToScenePoint(1.8, 4.6, -1.4),
        turn: [10, 40, -24],
        size: SIZE,
      }),
      crateWithFace('wow', { at: convertCornerViewToScenePoint(4, 4.6, -2), turn: [0, 40, -58], size: SIZE }),
      crate('#c98a45', { at: convertCornerViewToScenePoint(-4.6, 2.2, -1), turn: [20, 30, 40], size: SIZE }),
    ],
    bubbleTarget: convertCornerViewToScenePoint(1.6, 5, 0),
  },
};
