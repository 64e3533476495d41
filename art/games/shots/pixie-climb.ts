import { figure, type FigureTraits } from '../../figure/figure.ts';
import { bird } from '../../props/bird.ts';
import { hand } from '../../props/hand.ts';
import { puffs } from '../../props/puffs.ts';
import { cloud } from '../../props/outdoors.ts';
import { trollFoot } from '../../props/trollFoot.ts';
import { skin } from '../../studio/paint.ts';
import { group, type Point } from '../../studio/solids.ts';
import { beanstalk, eveningClouds, mushroomStep } from '../covers/pixie-climb.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const nim = (at: Point, turn: Point, traits: FigureTraits) =>
  figure({ ...heroes.nim, pose: 'jump', ...traits }, { at, turn, size: 0.98 });

export const shots: GameScreenshotScenes = {
  view: fromSide(16, [0, 4, 0]),
  drawPlace: () => ({
    // The sun is high, so that the beanstalk throws no shadow on the distant clouds.
    light: { sun: [0.45, 1.5, 0.65] },
    things: [
      group(eveningClouds(), { at: [0, 1, -4], size: 1.4 }),
      beanstalk(22, [0, -6, -2.4], 1.15),
      mushroomStep('#ff5a4a', [-3.2, -1.8, 0], 1.05),
      mushroomStep('#ffb52e', [3, 0.4, 0], 1.05),
      mushroomStep('#8a5cf0', [-4.4, 3.4, -0.6], 0.95),
      mushroomStep('#ff8ac4', [4.8, 5.6, -0.8], 0.9),
      mushroomStep('#3fd0c0', [8.4, 1, -1], 0.9),
      mushroomStep('#ff5a4a', [-8.6, 6, -1], 0.85),
    ],
  }),
  drawCounterIcon: () => cloud('c', '#ffffff'),
  helps: {
    counterValue: 73,
    counterChange: 10,
    sticker: 'eagle',
    drawHero: () => nim([0.8, 0.7, 1.2], [0, 12, 8], { pose: 'fall', face: { mood: 'laugh' } }),
    drawAction: () =>
      bird(
        '#8a5230',
        { headColour: '#fff6e8', hasClaws: true, wingDegrees: 44, face: { mood: 'happy', eyeSize: 1.2 } },
        { at: [0.7, 4.5, 0.8], turn: [0, 10, -8], size: 1.05 },
      ),
    bubbleTarget: [-0.6, 4.6, 0.8],
  },
  hurts: {
    counterValue: 62,
    counterChange: -1,
    sticker: 'trollfoot',
    drawHero: () => [
      nim([2.2, 1.9, 1.2], [0, 10, -50], { pose: 'fall', face: { mood: 'wow' } }),
      puffs('k', '#ffffff', [0.4, 2.6, 1.2], [1.2, 3, 1.2], 4, { size: 0.7 }),
    ],
    drawAction: () => trollFoot('#5fae3c', { at: [-1.9, 1.9, 1], turn: [0, -14, -10], size: 1.15 }),
    bubbleTarget: [-2, 2.8, 1],
  },
  strongest: {
    counterValue: 0,
    counterChange: -62,
    sticker: 'giant',
    drawHero: () => nim([2.4, -0.2, 1.6], [0, 0, 140], { pose: 'fall', face: { mood: 'scared' } }),
    drawAction: () => [
      hand(skin('#f0b890'), '#7a4bd8', { at: [-0.6, 2.8, 1], turn: [0, 0, 150], size: 2.1 }),
      puffs('g', '#ffffff', [-2.6, 0.4, 1], [2.4, 1, 1], 9),
    ],
    bubbleTarget: [-1.2, 3, 1.4],
  },
};
