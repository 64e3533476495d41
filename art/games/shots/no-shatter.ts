import { figure } from '../../figure/figure.ts';
import { bird } from '../../props/bird.ts';
import { flungThings } from '../../props/blast.ts';
import { eggbertTheEgg } from '../../props/eggbert.ts';
import { tree } from '../../props/outdoors.ts';
import { tornado } from '../../props/weather.ts';
import type { Face } from '../../studio/face.ts';
import { gloss, matte } from '../../studio/paint.ts';
import { box, group, pill, type Point } from '../../studio/solids.ts';
import { cliff, nest, glassPane, cloudsAt } from '../covers/no-shatter.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** The x of each pane of glass, from the left cliff to the nest. */
const PANE_X_POSITIONS = [-6.5, -3.9, -1.3, 1.3, 3.9];
const panes = (missing: readonly number[] = [], cracked = -1) =>
  PANE_X_POSITIONS.flatMap((x, i) => (missing.includes(i) ? [] : [glassPane([x, 0, 0], 2.4, i === cracked)]));
const egg = (faceTraits: Face, at: Point, turn: Point, feet: readonly [Point, Point], size = 1.12) =>
  eggbertTheEgg(
    faceTraits,
    [
      [-1.75, 0.6, 0.4],
      [1.75, 0.7, 0.4],
    ],
    feet,
    { at, turn, size },
  );
const STEPPING_FEET: readonly [Point, Point] = [
  [-0.35, -2.15, 0],
  [0.95, -1.5, 0.4],
];
const DANGLING_FEET: readonly [Point, Point] = [
  [-0.6, -1.9, 0.3],
  [0.7, -1.8, 0.5],
];

export const shots: GameScreenshotScenes = {
  view: fromSide(14, [0, 3.1, 0]),
  drawPlace: () => [
    ...cloudsAt(-3.4),
    cliff([8.3, 0.1, -0.8], [5.4, 12, 5]),
    cliff([-11, 0.1, -0.8], [6, 12, 5]),
    nest([6.9, 0.5, 0], 1.15),
    tree('round', '#5f9a3a', { at: [9.6, 0.3, -1.4], size: 1.5 }),
    tree('pine', '#5f9a3a', { at: [-10, 0.3, -1.4], size: 1.5 }),
  ],
  drawCounterIcon: () =>
    group([box(gloss('#8fe8f5'), 2.2, 0.4, 2, { edgeRadius: 0.12 })], { turn: [30, -32, 0] }),
  helps: {
    counterValue: 37,
    counterChange: 25,
    sticker: 'glazier',
    drawHero: () => [
      ...ropes(),
      ...panes([3]),
      egg({ mood: 'laugh', lookDirection: [1, 0] }, [-1.5, 2.5, 0.4], [0, 14, 0], STEPPING_FEET),
    ],
    drawAction: () => [
      group(
        [
          box(gloss('#6fdcf0'), 2.3, 0.24, 2.3, { edgeRadius: 0.1 }),
          ...[-0.5, 0].map((x) => pill('#ffffff', 0.11, 1.2, { at: [x, 0.08, 0], turn: [90, 40, 0] })),
        ],
        { at: [1.6, 1.5, 0.9], turn: [62, 0, -12] },
      ),
      figure(
        {
          hair: 'short',
          hairColour: '#5a3a2a',
          hat: 'cap',
          hatColour: '#ff8a3d',
          topColour: '#ffffff',
          dress: 'overalls',
          dressColour: '#ff8a3d',
          legColour: '#ff8a3d',
          pose: 'push',
          stance: {
            leftHand: [-0.5, 0.9, 1.2],
            rightHand: [0.5, 0.9, 1.2],
            bodyTurn: [8, 0, 0],
            headTurn: [-14, 0, 0],
          },
          face: { mood: 'happy' },
        },
        { at: [4, 0.15, 0.2], turn: [0, -42, 0], size: 1.08 },
      ),
    ],
    bubbleTarget: [1.6, 1.4, 0.4],
  },
  hurts: {
    counterValue: 32,
    counterChange: -5,
    sticker: 'hawk',
    drawHero: () => [
      ...ropes(),
      ...panes([], 2),
      egg({ mood: 'scared' }, [1, 2.3, 0.2], [0, -8, 12], DANGLING_FEET, 1.05),
    ],
    drawAction: () =>
      bird(
        '#a85a30',
        {
          headColour: '#d98a4a',
          beakColour: '#3a3a4a',
          hasClaws: true,
          wingDegrees: 36,
          face: { mood: 'angry', eyes: 'white' },
        },
        { at: [1.3, 5, 0.5], turn: [0, -16, 6], size: 1.3 },
      ),
    bubbleTarget: [0.4, 5, 0.5],
  },
  strongest: {
    counterValue: 0,
    counterChange: -32,
    sticker: 'tornado',
    drawHero: () => [
      glassPane([3.9, -0.4, 0], 2.4, true),
      egg({ mood: 'dizzy' }, [2.9, 3.2, 1.4], [0, -10, -46], DANGLING_FEET, 0.95),
      flungThings(
        'panes',
        6,
        4,
        (i) => box(gloss(i % 2 ? '#8fe8f5' : '#c4f7fa'), 2.2, 0.22, 1.8, { edgeRadius: 0.08 }),
        {
          at: [0, 1.6, 0.4],
        },
      ),
    ],
    drawAction: () =>
      tornado(
        '#4a86a8',
        { mood: 'angry', eyes: 'white', cheeks: false },
        { at: [-0.2, 1.5, 0], turn: [0, 0, -5], size: 1.9 },
      ),
    bubbleTarget: [-0.4, 3, 0.6],
  },
};

function ropes() {
  return [-1.5, 1.5].map((z) => pill(matte('#c98a4b'), 0.1, 17, { at: [-2.6, 0, z], turn: [0, 0, 90] }));
}
