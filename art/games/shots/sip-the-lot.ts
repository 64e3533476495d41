import { figure, type FigureTraits } from '../../figure/figure.ts';
import { boxingGlove } from '../../props/boxingGlove.ts';
import { swimRing } from '../../props/hoop.ts';
import { tree } from '../../props/outdoors.ts';
import { splash } from '../../props/puffs.ts';
import { fish } from '../../props/seaAnimals.ts';
import { drop } from '../../props/shapes.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { gloss, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, tube } from '../../studio/solids.ts';
import { gulpTheHippo, drinkingStraw } from '../covers/sip-the-lot.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const WATER = gloss('#13c4c4');
const FLOOR = -2.9;
/** The pool is cut open, so that the water level is visible. */
const water = (level: number) => [
  box(WATER, 4.6, level - FLOOR, 5, { at: [-0.7, (level + FLOOR) / 2, -0.4], edgeRadius: 0.06 }),
  box(gloss('#7fe8e4'), 4.6, 0.16, 5.04, { at: [-0.7, level - 0.05, -0.4], edgeRadius: 0.06 }),
];
const hippo = (at: Point, traits: FigureTraits, turn: Point = [0, -24, 0]) =>
  figure({ ...gulpTheHippo, pose: 'sit', ...traits }, { at, turn, size: 1.25 });

export const shots: GameScreenshotScenes = {
  view: fromSide(14, [0, 3, 0]),
  drawPlace: () => [
    withoutShadow(box(gloss('#2fa8d8'), 80, 1, 20, { at: [0, -0.2, -26] })),
    box(matte('#ffb9a2'), 40, 1, 14, { at: [0, 0.2, -10] }),
    box(matte('#ffb9a2'), 20, 6, 6, { at: [11.7, -2.3, 0], edgeRadius: 0.2 }),
    box(matte('#ffb9a2'), 20, 6, 6, { at: [-13.1, -2.3, 0], edgeRadius: 0.2 }),
    box(matte('#ff8f7a'), 30, 3, 6, { at: [0, FLOOR - 1.5, 0], edgeRadius: 0.1 }),
    box('#ffffff', 4.8, 4, 0.4, { at: [-0.7, -1.1, -2.9], edgeRadius: 0.1 }),
    ...[1.75, -3.15].map((x) => pill('#ffffff', 0.3, 5.4, { at: [x, 0.7, 0], turn: [90, 0, 0] })),
    tree('palm', '#2fae6b', { at: [-10, 0.6, -3], size: 2.4 }),
    tree('palm', '#3fbe7b', { at: [9.4, 0.6, -4], size: 1.9 }),
  ],
  drawCounterIcon: () => drop(gloss('#13c4c4'), { turn: [0, -20, 10] }),
  helps: {
    counterValue: 1100,
    counterChange: -400,
    sticker: 'camel',
    drawHero: () => [
      ...water(-1.2),
      hippo([3.5, 0.9, 0.4], {
        face: { eyes: 'wide', brows: 'up', mouth: 'none', lookDirection: [-1, -0.4] },
      }),
      drinkingStraw(
        [
          [2.75, 3.1, 2.3],
          [1.2, 3.6, 2.3],
          [0.2, 1.8, 2.3],
          [0, -2.2, 2.3],
        ],
        0.2,
      ),
      swimRing('#ff4f6d', { at: [-1.5, -1, 1.2], turn: [14, 0, 8], size: 0.9 }),
      fish('#ff9a2f', '#ffcf33', { mood: 'scared' }, { at: [-1.7, -2.1, 2.3], size: 0.6 }),
    ],
    drawAction: { at: [-4.6, 2.3, 1], turn: [0, 10, 0], size: 0.72 },
  },
  hurts: {
    counterValue: 1600,
    counterChange: 100,
    sticker: 'punch',
    drawHero: () => [
      ...water(-0.4),
      hippo([3.1, 0.9, 0.4], { face: { mood: 'wow' } }, [0, -10, 12]),
      tube(
        gloss('#5fe4e0'),
        [
          [2.3, 3.4, 2],
          [0.8, 4.1, 2],
          [-0.8, 2.6, 1.8],
          [-1.2, -0.3, 1.6],
        ],
        [0.24, 0.4, 0.5, 0.7],
      ),
      splash('p', '#bff8f4', 1.1, { at: [-1.4, -0.5, 1.6] }),
      swimRing('#ff4f6d', { at: [-2.2, -0.2, 0.4], turn: [14, 0, -14], size: 0.9 }),
    ],
    drawAction: () => boxingGlove('#ff2f3f', 4, { at: [4.9, 2.1, 1.6], turn: [0, 180, 0], size: 1 }),
  },
  strongest: {
    counterValue: 5000,
    counterChange: 3500,
    sticker: 'brimswell',
    drawHero: () => [
      ...water(0.7),
      group(
        [
          hippo([0, 0, 0], { pose: 'cheer', face: { mood: 'scared' } }, [0, 0, 0]),
          swimRing('#ff4f6d', { at: [0, 1, 0], size: 1.9 }),
        ],
        { at: [0.6, 1, 0.8], turn: [0, 0, -10] },
      ),
    ],
    drawAction: () => [
      ball(WATER, [3.6, 1.4, 3], { at: [-0.7, 0.7, 0] }),
      ...[2.2, -3.4].flatMap((x) => [
        ball(WATER, [1.6, 0.5, 2.2], { at: [x + Math.sign(x), 0.8, 0.8] }),
        splash(`b${x}`, '#9ff4f0', 1.2, { at: [x + Math.sign(x), 0.8, 2] }),
      ]),
    ],
    bubbleTarget: [-2.6, 2, 2],
  },
};
