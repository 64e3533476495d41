import { figure, type FigureTraits } from '../../figure/figure.ts';
import { bird } from '../../props/bird.ts';
import { blast } from '../../props/blast.ts';
import { lava } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { glow } from '../../studio/paint.ts';
import { ball, group, type Point, post } from '../../studio/solids.ts';
import { lavaBlock, lavaDrops, light, craterWalls } from '../covers/molten-spring.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const cinder = (at: Point, turn: Point, traits: FigureTraits) =>
  figure({ ...heroes.cinder, pose: 'jump', ...traits }, { at, turn, size: 1.02 });

export const shots: GameScreenshotScenes = {
  view: fromSide(15, [0, 4, 0]),
  drawPlace: () => ({
    light,
    sky: ['#ff9a4a', '#8a1f14', '#ff6a1a'],
    halo: { at: [0.5, 0.05], colour: '#ff7a1a', size: 0.8 },
    haze: { colour: '#ff6a1a', from: 60, to: 160, most: 0.3 },
    things: [
      group(craterWalls(8.4), { size: 1.2 }),
      lava(60, 22, { at: [0, -2.4, -4] }),
      group([
        lavaBlock([-5.2, 5.4, -0.6], 1, 8),
        lavaBlock([4.8, 6.8, -0.6], 1, -8),
        lavaBlock([4.6, 1.8, 0], 1.05, -6),
        lavaBlock([-4.8, 0.4, 0], 1.05, 6),
      ]),
      group(lavaDrops('s', 9, 6)),
    ],
  }),
  drawCounterIcon: () => group([lavaBlock([0, 0.4, 0], 1, 0, false)], { turn: [20, -30, 0] }),
  helps: {
    counterValue: 186,
    counterChange: 50,
    sticker: 'firebird',
    drawHero: () => cinder([0.6, 2.9, 0.6], [0, 20, 0], { pose: 'ride', face: { mood: 'laugh' } }),
    drawAction: () => [
      bird(
        '#ff7a1f',
        {
          beakColour: '#ffd23f',
          bellyColour: '#ffd23f',
          wingDegrees: 30,
          face: { mood: 'happy', eyes: 'white' },
        },
        { at: [0.6, 1.9, 0.4], turn: [0, 16, 0], size: 1.35 },
      ),
      puffs('f', '#ffb04a', [0.4, 0.4, 0], [0, -1.6, 0], 6, { size: 0.7 }),
    ],
    bubbleTarget: [-0.8, 2.4, 0.8],
  },
  hurts: {
    counterValue: 111,
    counterChange: -25,
    sticker: 'geyser',
    drawHero: () => cinder([1.9, 2.6, 1], [0, 10, 40], { pose: 'fall', face: { mood: 'scared' } }),
    drawAction: () => [
      post(glow('#ff7a1a', 0.9), 1.3, 0.8, 5.6, { at: [-0.9, -2.4, 0.2], edgeRadius: 0.4 }),
      post(glow('#ffc83d', 0.9), 0.7, 0.4, 5.9, { at: [-0.9, -2.4, 0.7], edgeRadius: 0.3 }),
      ...[0, 1, 2, 3, 4, 5, 6].map((i) =>
        ball(glow(i % 2 ? '#ff9a2f' : '#ff6a1a', 0.9), 0.7 - (i % 3) * 0.14, {
          at: [-0.9 + Math.cos(i * 0.9) * 1.3, 3.2 + Math.sin(i * 0.9) * 0.8, 0.6],
        }),
      ),
    ],
    bubbleTarget: [-1.2, 3, 0.8],
  },
  strongest: {
    counterValue: 0,
    counterChange: -136,
    sticker: 'eruption',
    bubbleSide: 'right',
    drawHero: () => cinder([1.6, 0.2, 2.2], [0, -10, 130], { pose: 'fall', face: { mood: 'dizzy' } }),
    drawAction: () => blast('#5a2f3a', { at: [-1, 2.4, -0.6], size: 1.75 }),
    bubbleTarget: [0.2, 3.6, 0],
  },
};
