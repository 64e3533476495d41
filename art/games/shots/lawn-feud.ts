import { figure, type FigureTraits } from '../../figure/figure.ts';
import { fence, flower } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { flame } from '../../props/things.ts';
import { trophy } from '../../props/treasures.ts';
import { felt, matte } from '../../studio/paint.ts';
import { ball, box, group, ring } from '../../studio/solids.ts';
import { duchess, duke, midnight, pug, smoke, spot, stripedBall } from '../covers/lawn-feud.ts';
import { fromTop, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const DOGS = [duke, pug, spot];
const CATS = [duchess, smoke, midnight];
/** A team in a row behind the ball. The figures lean back, so that the camera above can see their faces. */
const gang = (team: readonly FigureTraits[], x: number, turn: number, traits: FigureTraits) =>
  team.map((one, i) =>
    figure(
      { ...one, ...traits },
      {
        at: [x - Math.abs(i - 1) * Math.sign(turn) * 0.7, 0, i * 2.5 - 1.6],
        turn: [-22, turn, 0],
        size: i === 1 ? 1.15 : 1,
      },
    ),
  );
const bed = (x: number) => [
  box(matte('#8a5a3c'), 3, 0.5, 16, { at: [x, 0.1, -1], edgeRadius: 0.2 }),
  ...Array.from({ length: 12 }, (_, i) =>
    flower(['#ff5f9a', '#ffffff', '#8a5cf0', '#ffd23f'][i % 4], {
      at: [x + (i % 2) * 1.2 - 0.6, 0.3, i * 1.3 - 8],
      size: 1.5,
    }),
  ),
];

export const shots: GameScreenshotScenes = {
  view: fromTop(16, [0, 0, -2.8]),
  drawPlace: () => [
    ...Array.from({ length: 16 }, (_, i) =>
      box(matte(i % 2 ? '#7ddb55' : '#66c544'), 2.2, 1, 40, {
        at: [i * 2.2 - 16.5, -0.5, -4],
        edgeRadius: 0.01,
      }),
    ),
    ...bed(-11.4),
    ...bed(11.4),
    fence(30, '#ffffff', { at: [0, 0, -8.6], size: 1.6 }),
    box('#ffffff', 0.3, 0.06, 15, { at: [0, 0.03, 0.4], edgeRadius: 0.02 }),
    ring('#ffffff', 3.4, 0.14, { at: [0, 0, 0.8], turn: [90, 0, 0] }),
  ],
  drawCounterIcon: () => stripedBall([0, 0, 0], 1),
  helps: {
    counterValue: 12,
    counterChange: 2,
    sticker: 'pack',
    drawHero: () => [
      stripedBall([1.3, 2.3, 0.6], 2.35),
      ...CATS.map((one, i) =>
        figure(
          { ...one, pose: 'fall', face: { mood: i === 1 ? 'dizzy' : 'wow' } },
          { at: [5.4 - (i % 2) * 0.3, 0.6, i * 2.9 - 2.2], turn: [-34, -30, -34 - i * 12], size: 1.1 },
        ),
      ),
    ],
    drawAction: () => [
      ...DOGS.map((one, i) =>
        figure(
          { ...one, pose: 'push', face: { mood: 'strain' } },
          { at: [-2.3 - Math.abs(i - 1) * 0.5, 0, i * 2.9 - 1.4], turn: [-30, 50, 0], size: 1.2 },
        ),
      ),
      puffs('d', '#e6f8cc', [-4.2, 0.2, 3.4], [-6.4, 0.3, 3.4], 6),
      puffs('e', '#e6f8cc', [-4, 0.2, 0.8], [-6, 0.3, 0.8], 6),
    ],
    bubbleTarget: [-2.2, 2.8, 0.4],
  },
  hurts: {
    counterValue: 6,
    sticker: 'thief',
    drawHero: () => [
      stripedBall([2.2, 1.9, -0.6], 1.95),
      ...gang([duke, spot], 4.9, -40, { pose: 'shrug', face: { mood: 'wow', lookDirection: [-1, 0] } }),
    ],
    drawAction: () => [
      figure(
        {
          colour: felt('#8a94ac'),
          ears: 'cat',
          snout: 'cat',
          wears: 'mask',
          wearsColour: '#2b2440',
          hat: 'beanie',
          hatColour: '#2b2440',
          topColour: '#3a3454',
          legColour: '#2b2440',
          pose: 'run',
          face: { mood: 'sly', eyes: 'white' },
        },
        { at: [-1.9, 0.4, 1.8], turn: [-44, -24, 0], size: 1.6 },
      ),
      trophy(undefined, { at: [-0.4, 3, 3], turn: [-20, 0, -20], size: 1.1 }),
      puffs('t', '#e6f8cc', [-0.4, 0.2, 1.6], [1.4, 0.3, 1], 5),
    ],
    bubbleTarget: [-1.9, 2.6, 1.8],
  },
  strongest: {
    counterValue: 36,
    counterChange: 30,
    isGood: true,
    sticker: 'megashot',
    drawHero: () => [
      ...gang(CATS, 4.6, -30, { pose: 'jump', face: { mood: 'scared' } }),
      ...gang([duke], -3.6, 50, { pose: 'cheer', face: { mood: 'laugh' } }),
    ],
    drawAction: () => [
      group([stripedBall([0, 0, 0], 2.1)], { at: [1, 3, 1] }),
      flame({ at: [-0.4, 2.7, 0.6], turn: [0, 0, 84], size: [3.4, 3.6, 2.4] }),
      ball('#fff1dc', [0.9, 0.4, 0.9], { at: [-3.9, 0.4, 2.6] }),
    ],
    bubbleTarget: [0.6, 3, 1],
  },
};
