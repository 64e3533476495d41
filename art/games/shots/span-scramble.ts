/*
 * Draws two beaver teams building a bridge towards each other, as a place, a counter icon and
 * three moments: helps, hurts and strongest. The length given to a half sets both its planks and
 * the position of its beaver, so the gap in the middle follows from the two lengths. The falling
 * planks, the ice block and the blast are placed by hand to fit those lengths, so they have to
 * move when a length changes.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { plankBridge } from '../../props/plank.ts';
import { puffs } from '../../props/puffs.ts';
import { flag } from '../../props/things.ts';
import { bomb } from '../../props/treasures.ts';
import { blast } from '../../props/blast.ts';
import { glass, matte } from '../../studio/paint.ts';
import { box, group, type Point } from '../../studio/solids.ts';
import { canyon, layeredCliff, mallet } from '../covers/span-scramble.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** The red team's half of the bridge: `length` units from its cliff, with a beaver at the end. */
const redHalf = (length: number, traits: FigureTraits = {}) => [
  plankBridge(length, '#d09050', '#ff3b47', { at: [-8.6, 1, 0] }),
  figure(
    {
      ...heroes.redBeaver,
      pose: 'throw',
      holds: { rightHand: mallet('#ff3b47') },
      face: { mood: 'strain' },
      ...traits,
    },
    { at: [-9 + length, 1.05, 0.2], turn: [0, 36, 0], size: 0.95 },
  ),
];
/**
 * Mirrors `redHalf`: the bridge is turned by 180 degrees to run left from x 8.6, and the beaver
 * stands at 9 - length, so 5.6 puts it at x 3.4. The traits are spread last and replace whole
 * keys: a passed `face` drops the default one, while the mallet stays unless `holds` is passed.
 */
const blueHalf = (length: number, traits: FigureTraits = {}) => [
  plankBridge(length, '#d09050', '#2d6cff', { at: [8.6, 1, 0], turn: [0, 180, 0] }),
  figure(
    {
      ...heroes.blueBeaver,
      pose: 'throw',
      holds: { rightHand: mallet('#2d6cff') },
      face: { mood: 'strain' },
      ...traits,
    },
    { at: [9 - length, 1.05, 0.2], turn: [0, -36, 0], size: 0.95 },
  ),
];
const plank = (at: Point, turn: number) =>
  box(matte('#e0a868'), 2.4, 0.3, 0.8, { at, turn: [10, 20, turn], edgeRadius: 0.08 });

export const shots: GameScreenshotScenes = {
  view: fromSide(14, [0, 2.6, 0]),
  drawPlace: () => [
    group(canyon(), { at: [0, 0, -4], size: 1.35 }),
    layeredCliff(7, 6, [-12, 1, 0]),
    layeredCliff(7, 6, [12, 1, 0]),
    flag('#ff3b47', { at: [-10.6, 1, -1], size: 1.2 }),
    flag('#2d6cff', { at: [10.6, 1, -1], size: 1.2 }),
  ],
  drawCounterIcon: () => group([plank([0, 0, 0], 0)], { turn: [20, -20, 16] }),
  helps: {
    counterValue: 58,
    counterChange: 3,
    sticker: 'planks',
    drawHero: () => [...redHalf(7.2, { pose: 'cheer', face: { mood: 'laugh' } }), ...blueHalf(5.6)],
    drawAction: () => [plank([0.6, 1.4, 0.4], 4), plank([0.9, 2.6, 0.6], -16), plank([0.3, 3.8, 0.5], 14)],
    bubbleTarget: [0.4, 3.8, 0.5],
  },
  hurts: {
    counterValue: 58,
    sticker: 'freeze',
    bubbleSide: 'right',
    drawHero: () => [
      ...redHalf(7.4, { face: { mood: 'laugh' } }),
      ...blueHalf(6.4, { pose: 'throw', face: { mood: 'scared' } }),
    ],
    // The block shares x and z with the blue beaver, which stands at 9 - 6.4 = 2.6 and z 0.2, so
    // the glass encloses it.
    drawAction: () => [
      box(glass('#9fe4ff', 0.4), 2.9, 3.7, 2.4, { at: [2.6, 2.9, 0.2], edgeRadius: 0.4 }),
      puffs('i', '#ffffff', [1.4, 4.7, 0.6], [3.8, 4.7, 0.6], 5, { size: 0.6 }),
    ],
    bubbleTarget: [2.8, 4.2, 0.8],
  },
  strongest: {
    counterValue: 53,
    counterChange: -5,
    sticker: 'sabotage',
    // Lengths 3.4 and 7.6 put the beavers at x -5.6 and 1.4. The loose planks, the bomb and the
    // blast lie between these two.
    drawHero: () => [
      ...redHalf(3.4, { pose: 'fall', face: { mood: 'scared' } }),
      ...blueHalf(7.6, { pose: 'cheer', face: { mood: 'laugh' } }),
      plank([-3.4, 3.6, 1], 50),
      plank([-0.8, -0.6, 1], -40),
      plank([-3.6, -1, 1], 20),
      bomb('#2b2440', { at: [-0.4, 4.2, 1], turn: [0, 0, -20], size: 0.6 }),
    ],
    drawAction: () => blast('#fff1dc', { at: [-2.3, 1.5, 0.4], size: 1.05 }),
  },
};
