import { figure, type FigureTraits } from '../../figure/figure.ts';
import { levelArrows } from '../../props/signs.ts';
import { bigEaredCreature } from '../../props/bigEaredCreature.ts';
import { felt, glow, gold, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point } from '../../studio/solids.ts';
import { corridor, light, tillyInPyjamas } from '../covers/quiet-corridors.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';
import { stickers, suitcase } from '../stickers/quiet-corridors.ts';

const girl = (at: Point, traits: FigureTraits, turn: Point, size = 1.15) =>
  figure({ ...tillyInPyjamas, ...traits }, { at, turn, size });
/** The heroine's posture: on tiptoe, with a finger on her lips. */
const tiptoe: FigureTraits = {
  stance: {
    rightHand: [0.3, 1.72, 1.12],
    leftHand: [-1.25, 1.2, 0.3],
    leftFoot: [-0.35, 0, 0.5],
    rightFoot: [0.5, 0.5, -0.3],
    bodyTurn: [8, 0, 4],
  },
};

export const shots: GameScreenshotScenes = {
  view: createGameCamera([0, 0.2, 1], 46)(12.5, [0, 3, -2]),
  drawPlace: () => ({
    sky: ['#1f1b45', '#5a2f6a'],
    haze: { colour: '#5a2f6a', from: 20, to: 60 },
    light,
    things: [
      corridor(),
      // The lift.
      box(gold(), 5.4, 7, 0.6, { at: [0, 3.5, -21], edgeRadius: 0.2 }),
      ...[-1, 1].map((side) =>
        box(glow('#fff0b0', 0.6), 2, 5.8, 0.4, { at: [side * 1.08, 3, -20.7], edgeRadius: 0.1 }),
      ),
    ],
  }),
  drawCounterIcon: () =>
    group(
      [
        box(metal('#ffcf6a'), 2, 2.4, 0.4, { edgeRadius: 0.16 }),
        ...[-1, 1].map((side) =>
          box(glow('#fff0b0', 0.4), 0.75, 1.9, 0.3, { at: [side * 0.43, -0.05, 0.14], edgeRadius: 0.08 }),
        ),
      ],
      { turn: [8, -26, 0] },
    ),
  helps: {
    counterValue: 12,
    counterChange: 5,
    sticker: 'up5',
    drawHero: () => [
      girl([1, 3, 0.2], { pose: 'cheer', face: { mood: 'laugh' } }, [0, 6, 0], 0.9),
      bigEaredCreature({ at: [-3, 0, -7], turn: [0, 24, 0], size: 1.2 }),
    ],
    drawAction: () => [
      ...[-1, 1].map((side) => pill(gold(), 0.16, 3.4, { at: [1 + side * 1.9, 1.8, -0.4] })),
      box(felt('#ffb648'), 4.2, 0.45, 2.2, { at: [1, 0.5, 0], edgeRadius: 0.16 }),
      ...[-1.5, 1.5].map((x) => ball('#2a1a4d', 0.3, { at: [1 + x, 0.25, 0.9] })),
      suitcase('#3f8fc4', { at: [0.9, 1.3, 0.1], size: 1.15 }),
      suitcase('#ff8a3d', { at: [1.1, 2.45, 0.1], turn: [0, 0, 3], size: 0.85 }),
      levelArrows('up', ['#1fa84f', '#2fd06a', '#8fe04a'], { at: [-2.3, 1.6, 1], size: 1 }),
    ],
  },
  hurts: {
    counterValue: 7,
    sticker: 'mega',
    bubbleSide: 'right',
    drawHero: () => [
      girl(
        [0.5, 0, 3],
        { ...tiptoe, face: { mood: 'scared', mouth: 'none', lookDirection: [-1, 0.6] } },
        [0, -12, 0],
        1.05,
      ),
      bigEaredCreature({ at: [-2, 0, -3], turn: [0, 14, 0], size: 1.75 }),
    ],
    drawAction: () => group([stickers['mega']?.()], { at: [3.5, 2.4, 1], turn: [0, 180, 0], size: 1 }),
    bubbleTarget: [3.3, 2.8, 1],
  },
  strongest: {
    counterValue: 0,
    counterChange: -7,
    sticker: 'reset',
    drawHero: () => girl([2.4, 1.2, 1.9], { pose: 'fall', face: { mood: 'sad' } }, [0, -10, -8], 0.92),
    drawAction: () =>
      figure(
        {
          head: 'tall',
          hair: 'beard',
          hairColour: '#6a5a6a',
          hat: 'police',
          hatColour: '#e0405f',
          hatTrim: gold(),
          body: 'barrel',
          topColour: '#e0405f',
          sleeves: 'long',
          legColour: '#3a2a6a',
          gloveColour: '#ffffff',
          dress: 'buttons',
          dressColour: gold(),
          stance: { rightHand: [1.5, 1.9, 0.7], leftFoot: [-0.35, 0, 0.5], rightFoot: [0.35, 0.1, -0.4] },
          face: { mood: 'angry', eyeSize: 1.15 },
        },
        { at: [-0.2, 0, 0.6], turn: [0, 8, 0], size: 1.5 },
      ),
    bubbleTarget: [-0.4, 3.4, 0.6],
  },
};
