/*
 * Builds an endless-looking golden staircase that climbs to the right and stages a climb, a fall
 * and a storm on it. The step sizes are shared by the stairs and by `getStepPosition`, which is
 * how the gate and the ram come to stand on a step. Pim flies or falls in each shot, so his
 * positions are free numbers.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { puffs } from '../../props/puffs.ts';
import { tornado } from '../../props/weather.ts';
import { felt, gold } from '../../studio/paint.ts';
import { ball, box, group, type Point } from '../../studio/solids.ts';
import { heavenGate, heavenClouds, woollyRam } from '../covers/halo-stairs.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const STEP_WIDTH = 1.35;
const STEP_HEIGHT = 0.62;
/**
 * The 0.27 is half the thickness of a step, so the point lies on its top face. Step 1 at z 0.6
 * gives x 1.35, y 0.89. Step 0 is in the middle, and lower steps have negative numbers.
 */
const getStepPosition = (step: number, z = 0.3): Point => [step * STEP_WIDTH, step * STEP_HEIGHT + 0.27, z];
const pim = (at: Point, turn: Point, traits: FigureTraits) =>
  figure({ ...heroes.pim, ...traits }, { at, turn, size: 0.98 });
/**
 * A step is 0.08 wider than the distance to the next one, so neighbours overlap when seen from
 * above.
 */
const stair = () => box(gold('#ffc846'), STEP_WIDTH + 0.08, 0.54, 3.4, { edgeRadius: 0.14 });

/**
 * The counter runs on from shot to shot: 214 less 25 is 189, and the storm takes all of it.
 */
export const shots: GameScreenshotScenes = {
  view: fromSide(14, [0, 2.6, 0]),
  drawPlace: () => ({
    // The sun is high, so that the hero throws no shadow on the distant clouds.
    light: { sun: [0.45, 1.25, 0.8] },
    things: [
      group(heavenClouds(), { at: [0, -1, -16], size: 1.5 }),
      ...Array.from({ length: 22 }, (_, i) =>
        group([stair()], { at: [(i - 10) * STEP_WIDTH, (i - 10) * STEP_HEIGHT, 0] }),
      ),
      heavenGate(getStepPosition(8, -0.4), 1.1),
    ],
  }),
  // Each block is 0.6 higher than the last and its middle lies 0.3 higher, so all three have their
  // base at y -0.3.
  drawCounterIcon: () =>
    group(
      [0, 1, 2].map((i) =>
        box(gold('#ffc846'), 1, 0.6 + i * 0.6, 1.4, { at: [i - 1, i * 0.3, 0], edgeRadius: 0.12 }),
      ),
      { turn: [16, -26, 0] },
    ),
  helps: {
    counterValue: 214,
    counterChange: 50,
    sticker: 'wings',
    drawHero: () => [
      pim([0.5, 1.7, 0.6], [0, 50, -8], {
        pose: 'fly',
        face: { mood: 'laugh' },
        wings: 'angel',
        wingColour: '#ffffff',
      }),
      puffs('w', '#ffffff', [-1.6, 0.6, 0.6], [-0.4, 1.2, 0.6], 6),
    ],
    // `side` mirrors both the position and the angle. From top to bottom the three feathers get
    // shorter, from 1.7 to 1, and flatter, from 34 degrees to 2.
    drawAction: () =>
      [-1, 1].flatMap((side) =>
        [0, 1, 2].map((i) =>
          ball(felt(i % 2 ? '#ffffff' : '#ffe9b0'), [1.7 - i * 0.35, 0.34, 0.3], {
            at: [0.1 + side * (1.5 - i * 0.1), 3.5 - i * 0.5, -0.1],
            turn: [0, 0, side * (34 - i * 16)],
          }),
        ),
      ),
    bubbleTarget: [-1.2, 3.6, 0],
  },
  hurts: {
    counterValue: 189,
    counterChange: -25,
    sticker: 'ram',
    bubbleSide: 'left',
    // Pim is well above the step below him, so he is seen in mid-air while the ram stands on step
    // 1.
    drawHero: () => [pim([-2.2, 1, 0.8], [0, 10, 40], { pose: 'fall', face: { mood: 'scared' } })],
    drawAction: () => [
      woollyRam({ at: getStepPosition(1, 0.6), turn: [0, -58, -8], size: 1.05 }),
      puffs('r', '#fff1dc', [3.4, 1.6, 0.6], [5.4, 2.8, 0.4], 7),
    ],
    bubbleTarget: [0.6, 2.6, 0.8],
  },
  strongest: {
    counterValue: 0,
    counterChange: -189,
    sticker: 'storm',
    bubbleSide: 'right',
    // The roll of 130 degrees turns him nearly upside down, and z 1.6 keeps him in front of the
    // tornado.
    drawHero: () => pim([0.2, 2.4, 1.6], [0, 20, 130], { pose: 'fall', face: { mood: 'wow' } }),
    drawAction: () => tornado('#7f78b0', { mood: 'angry' }, { at: [-0.4, 2, 0], size: 1.75 }),
    bubbleTarget: [0.8, 3.8, 0.6],
  },
};
