/*
 * Stages a race of two kite birds in neighbouring lanes, red on the left and blue on the right.
 * `lane` mirrors the pipe positions through `side`, and `kite` and `gale` place the two birds,
 * with the hero at negative x and the rival at positive x in each shot. The hero's shots turn him
 * towards the camera, while the rival keeps flying ahead.
 */
import { deskFan } from '../../props/deskFan.ts';
import { type KiteBirdTraits, kiteBird } from '../../props/kiteBird.ts';
import { cloud, moon, sun } from '../../props/outdoors.ts';
import { pipe } from '../../props/pipe.ts';
import { puffs } from '../../props/puffs.ts';
import { steamEngine } from '../../props/steamTrain.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { glass, gloss } from '../../studio/paint.ts';
import { ball, group, type Point, ring, tube } from '../../studio/solids.ts';
import { dayAndNight, colouredPipePair } from '../covers/kite-loop-versus.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const RED = '#e8553a';
const BLUE = '#2f8fd8';
/**
 * Half a turn, because a bird without a turn faces the camera. It is the default for both birds.
 */
const AHEAD: Point = [0, 180, 0];
const kite = (at: Point, bird: KiteBirdTraits, turn: Point = AHEAD, size = 0.95) =>
  kiteBird('#9a3fd0', bird, { at, turn, size });
const gale = (at: Point, turn: Point = AHEAD) =>
  kiteBird(
    '#2fc79a',
    { wingDegrees: 36, maskColour: '#f2fff6', beakColour: '#ff7a4a' },
    { at, turn, size: 0.95 },
  );
/** The pipes of one lane. The bird reaches the first pair next. */
const lane = (side: number, colour: string, low: number) => [
  ...colouredPipePair(side * 3, -4, low, low + 5, colour, 1.1),
  ...colouredPipePair(side * 7.4, -13, low + 1.6, low + 6.4, colour, 1.1),
];
/**
 * The red gaps sit 0.8 higher than the blue ones. The near red pair is open from y 0.8 to 5.8, the
 * near blue pair from 0 to 5.
 */
const lanes = () => [...lane(-1, RED, 0.8), ...lane(1, BLUE, 0)];

/**
 * `createGameCamera` returns a function, and that one takes the distance and the point to look at.
 */
export const shots: GameScreenshotScenes = {
  view: createGameCamera([0, 0.16, 1], 34)(13, [0, 3, 0]),
  // The haze has the second sky colour, so distant things fade into the background without an
  // edge. Sun, moon and clouds are drawn without shadows, since they hang in the sky behind the
  // lanes.
  drawPlace: () => ({
    sky: ['#ff9a5a', '#ff9a6a'],
    haze: { colour: '#ff9a6a', from: 30, to: 90 },
    things: [
      group([dayAndNight(-6)], { at: [0, 0, -14], size: 1.3 }),
      withoutShadow(sun('#ffe14d', { at: [-11.5, 10, -24], size: 1.7 })),
      withoutShadow(moon('#e8e6ff', { at: [12, 10, -24], size: 1.8 })),
      withoutShadow(cloud('v1', '#ffe0b0', { at: [-11, -3, -20], size: 2.6 })),
      withoutShadow(cloud('v2', '#8a80f0', { at: [11, -3, -20], size: 2.6 })),
      withoutShadow(cloud('v3', '#ffe0b0', { at: [-4, -5.5, -18], size: 2 })),
      withoutShadow(cloud('v4', '#8a80f0', { at: [4, -5, -18], size: 2 })),
    ],
  }),
  drawCounterIcon: () => pipe(RED, '#fff3dc', 3, { at: [0, -1.4, 0], turn: [16, 0, -14] }),
  helps: {
    counterValue: 58,
    counterChange: 10,
    sticker: 'kite-loop/bubble',
    bubbleSide: 'right',
    drawHero: () => [
      ...lanes(),
      kite([-2.7, 2, 2.4], { wingDegrees: 36, face: { mood: 'laugh' } }, [0, 16, 6], 1.05),
      gale([2.9, 1, 3]),
    ],
    // The bubble has the same centre as the bird in `drawHero`, so move both together. The white
    // streak follows the surface: its points are about 2.25 from the centre, and with its
    // thickness of 0.15 it just breaks through the ball of radius 2.3.
    drawAction: () =>
      group(
        [
          ball(glass('#e8fbff', 0.07), 2.3),
          ring(gloss('#ffffff'), 2.26, 0.09),
          tube(
            '#ffffff',
            [
              [-1.5, 0.9, 1.4],
              [-1.1, 1.4, 1.4],
              [-0.5, 1.75, 1.3],
            ],
            0.15,
          ),
        ],
        { at: [-2.7, 2, 2.4] },
      ),
  },
  hurts: {
    counterValue: 45,
    counterChange: -3,
    sticker: 'kite-loop/fan',
    bubbleSide: 'right',
    drawHero: () => [
      ...lanes(),
      kite([-2.1, 0.8, 4], { wingDegrees: 44, face: { mood: 'dizzy' } }, [-20, 16, 24], 1.05),
      gale([3, 1.8, 0]),
    ],
    // The fan stands just in front of the near red pipes at z -4, while the bird is at z 4, so he
    // looks blown out of his lane towards the camera.
    drawAction: () => deskFan('#14a3a8', { at: [-3.2, 3.2, -3.6], turn: [4, 14, 0], size: 1.3 }),
    bubbleTarget: [-3.2, 3.6, -3.6],
  },
  strongest: {
    counterValue: 38,
    counterChange: -10,
    sticker: 'kite-loop/train',
    bubbleSide: 'right',
    // `lanes` isn't used here, because the red lane has no upright pipes in this shot. One large
    // pipe lies there instead: the turn of 90 degrees makes it run from z -22 towards the camera,
    // behind the train.
    drawHero: () => [
      pipe(RED, '#fff3dc', 9, { at: [-3.2, 2.4, -22], turn: [90, 0, 0], size: 2.5 }),
      ...lane(1, BLUE, 0),
      kite([-2.3, 1, 4.6], { wingDegrees: 40, face: { mood: 'scared' } }, [-8, 8, 10], 0.95),
      gale([3.1, 1.8, 0]),
    ],
    // The `undefined` holds the place of the third argument, so that the placement arrives as the
    // fourth. The steam begins above the engine and drifts up and back, against the direction of
    // travel.
    drawAction: () => [
      steamEngine('#2c8a63', [0, 0], undefined, { at: [-2.9, -0.6, 0], turn: [4, 14, 0], size: 1.15 }),
      puffs('t', '#ffffff', [-2.9, 4.6, 0], [-4.6, 6.4, -4], 7, { size: 1 }),
    ],
  },
};
