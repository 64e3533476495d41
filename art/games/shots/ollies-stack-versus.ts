import { figure, type FigureTraits } from '../../figure/figure.ts';
import { blast, flungThings } from '../../props/blast.ts';
import { blockTower, getTowerTop } from '../../props/blockTower.ts';
import { moon, pool } from '../../props/outdoors.ts';
import { rocket } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { gloss } from '../../studio/paint.ts';
import { box, group, type Point } from '../../studio/solids.ts';
import { BLUE, lampString, light, planks, RED, thiefArm } from '../covers/ollies-stack-versus.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';
import { stickers } from '../stickers/ollies-stack.ts';

const block = (colour: string, at: Point = [0, 0, 0], turn: Point = [0, 0, 0]) =>
  box(gloss(colour), 2.3, 0.93, 1.7, { at, turn, edgeRadius: 0.17 });
const LEFT: Point = [-2.9, -1.5, 0];
const redTower = (count: number, traits?: FigureTraits) => {
  const tower = { colours: RED, blockCount: count, width: 2.4, lean: 0.02, seed: 'r' };
  return group(
    [
      blockTower(tower),
      traits &&
        figure({ ...heroes.ollie, ...traits }, { at: getTowerTop(tower).at, turn: [0, 24, 0], size: 0.92 }),
    ],
    { at: LEFT },
  );
};
const blueTower = (count: number, traits: FigureTraits) => {
  const tower = { colours: BLUE, blockCount: count, width: 2.4, lean: -0.02, seed: 'b' };
  return group(
    [
      blockTower(tower),
      figure({ ...heroes.olga, ...traits }, { at: getTowerTop(tower).at, turn: [0, -24, 0], size: 0.88 }),
    ],
    { at: [2.9, -1.5, 0] },
  );
};

export const shots: GameScreenshotScenes = {
  view: fromSide(13, [0, 3.1, 0]),
  drawPlace: () => ({
    sky: ['#1a2270', '#4a35b0', '#b060e0', '#b060e0'],
    haze: { colour: '#8a4fd0', from: 50, to: 90 },
    light,
    things: [
      ...planks(),
      withoutShadow(pool('#3348c0', 90, 40, { at: [0, -2.4, -26] })),
      withoutShadow(moon('#fff0c2', { at: [-10.5, 7, -24], size: 1.9 })),
      lampString([-9, 7.4, -3], [0, 6.2, -3]),
      lampString([0, 6.2, -3], [9, 7.4, -3]),
    ],
  }),
  drawCounterIcon: () => group([block('#ff3b4d')], { turn: [24, -32, 0] }),
  helps: {
    counterValue: 5,
    counterChange: 1,
    sticker: 'steal',
    bubbleSide: 'right',
    drawHero: () => [
      redTower(4, { pose: 'cheer', face: { mood: 'laugh' } }),
      blueTower(2, { pose: 'pull', face: { mood: 'wow', lookDirection: [-1, 0] } }),
    ],
    drawAction: () =>
      thiefArm(
        [
          [-3.6, -0.2, 1.2],
          [-1.4, 0, 1.6],
          [0.7, 1, 1.6],
          [0.9, 2.9, 1.4],
          [0, 3.1, 1.4],
        ],
        '#2d7bff',
      ),
    bubbleTarget: [0.1, 2.8, 1.4],
  },
  hurts: {
    counterValue: 3,
    counterChange: -2,
    sticker: 'ollies-stack/rocket',
    drawHero: () => [
      redTower(3),
      figure(
        { ...heroes.ollie, pose: 'fall', face: { mood: 'scared' } },
        { at: [-3.4, 2.7, 0.6], turn: [0, 20, 20], size: 0.92 },
      ),
      block('#ff7a5a', [-5, 1.4, 0.6], [0, 0, 40]),
      block('#ffb03a', [-5.2, 4.4, -0.4], [0, 0, -30]),
      blueTower(2, { pose: 'point', stance: { leftHand: [-1.5, 1.5, 0.5] }, face: { mood: 'sly' } }),
    ],
    bubbleSide: 'right',
    drawAction: () => [
      blast('#6f5a9d', { at: [-2.2, 1.5, 1.4], size: 0.75 }),
      rocket('#2d7bff', { at: [0.5, 2, 1.6], turn: [0, 0, 84], size: 0.95 }),
      rocket('#2d7bff', { at: [0.2, 0, 1.8], turn: [0, 0, 96], size: 0.95 }),
    ],
    bubbleTarget: [0.4, 2, 1.6],
  },
  strongest: {
    counterValue: 1,
    counterChange: -5,
    sticker: 'ollies-stack/meteor',
    bubbleSide: 'right',
    drawHero: () => [
      redTower(1),
      flungThings('b', 5, 3, (i) => block(RED[i % 4] ?? ''), { at: [-3.2, 1.2, -0.6] }),
      figure(
        { ...heroes.ollie, pose: 'fall', face: { mood: 'dizzy' } },
        { at: [-4.6, -1.4, 2.4], turn: [0, 30, 16], size: 0.92 },
      ),
      blueTower(2, { pose: 'cheer', face: { mood: 'laugh', lookDirection: [-1, 0] } }),
    ],
    drawAction: () => [
      group([stickers['meteor']?.()], { at: [-2.9, 1.2, 1.6], size: 1.25 }),
      group([stickers['meteor']?.()], { at: [-0.4, -0.2, 2], size: 0.6 }),
      group([stickers['meteor']?.()], { at: [-5.4, 4.4, 0], size: 0.7 }),
    ],
    bubbleTarget: [-2.6, 2, 1.6],
  },
};
