import { type KiteBirdTraits, kiteBird } from '../../props/kiteBird.ts';
import { bush, flower } from '../../props/outdoors.ts';
import { pipe } from '../../props/pipe.ts';
import { rocketFist } from '../../props/rocketFist.ts';
import { whirlpool } from '../../props/weather.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, glass, gloss, matte } from '../../studio/paint.ts';
import { ball, box, group, type Point, ring, tube } from '../../studio/solids.ts';
import { pipePair, morningSky } from '../covers/kite-loop.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** The bird is turned, so that its ribbon flies behind it. */
const kite = (at: Point, bird: KiteBirdTraits, turn: Point = [0, 50, 8], size = 1.2) =>
  kiteBird('#9a3fd0', bird, { at, turn, size: [-size, size, size] });
const feathers = (seed: string, at: Point, spread: number) => {
  const random = createRandom(seed);
  return group(
    Array.from({ length: 6 }, (_, i) =>
      ball(felt(i % 2 ? '#d79bf7' : '#b765e6'), [0.5, 0.17, 0.12], {
        at: [random(-1, 1) * spread, random(-1, 1) * spread, random(0, 1.5)],
        turn: [0, random(-40, 40), random(0, 180)],
      }),
    ),
    { at },
  );
};

export const shots: GameScreenshotScenes = {
  view: fromSide(14, [0, 3.9, 0]),
  drawPlace: () => [
    ...morningSky(),
    box(matte('#7fd9a6'), 80, 2, 12, { at: [0, -3.4, 0], edgeRadius: 0.3 }),
    bush('#4fbf86', { at: [-3.4, -2.4, -1], size: 1.3 }),
    bush('#5fcf96', { at: [9.6, -2.4, -1], size: 1.5 }),
    flower('#ff6f8f', { at: [2.6, -2.4, 3], size: 1.2 }),
    flower('#ffffff', { at: [-5.6, -2.4, 3], size: 1.2 }),
  ],
  drawCounterIcon: () => pipe('#14a3a8', '#fff3dc', 3, { at: [0, -1.4, 0], turn: [16, 0, -14] }),
  helps: {
    counterValue: 47,
    counterChange: 10,
    sticker: 'bubble',
    drawHero: () => [
      ...pipePair(0.9, 0, 0.1, 5.9, 1.3),
      ...pipePair(-6.8, 0, 1.6, 7.2, 1.3),
      ...pipePair(8.6, 0, 1.2, 6.6, 1.3),
      kiteBird(
        '#9a3fd0',
        { wingDegrees: 40, face: { mood: 'laugh' } },
        { at: [0.9, 3.1, 0.4], turn: [0, 34, 6], size: 1.18 },
      ),
    ],
    drawAction: () =>
      group(
        [
          ball(glass('#e8fbff', 0.07), 2.5),
          ring(gloss('#e8fbff'), 2.46, 0.12),
          tube(
            '#ffffff',
            [
              [-1.7, 0.9, 1.5],
              [-1.25, 1.5, 1.5],
              [-0.6, 1.9, 1.4],
            ],
            0.16,
          ),
        ],
        { at: [0.9, 3, 0.4] },
      ),
  },
  hurts: {
    counterValue: 36,
    counterChange: -1,
    sticker: 'fist',
    drawHero: () => [
      ...pipePair(-5.6, 0, 0.4, 5.9, 1.3),
      ...pipePair(6.6, -1, 1, 6.4, 1.3),
      kite([-1.5, 2.9, 0.4], { wingDegrees: 16, face: { mood: 'dizzy' } }, [-14, 8, 30], 1.3),
      feathers('f', [-4.6, 3.6, -1], 1.5),
    ],
    drawAction: () => rocketFist({ at: [2.2, 2.1, 1], turn: [0, 192, -8], size: 1.45 }),
  },
  strongest: {
    counterValue: 0,
    counterChange: -37,
    sticker: 'blackhole',
    drawHero: () => [
      kite(
        [-2, 2.3, 1.6],
        { wingDegrees: 44, face: { mood: 'scared', lookDirection: [-1, 0.4] } },
        [0, 10, -14],
        1.15,
      ),
      pipe('#14a3a8', '#fff3dc', 4, { at: [6.4, -0.6, 0], turn: [0, 0, 58], size: 1.15 }),
      pipe('#14a3a8', '#fff3dc', 4, { at: [4.6, 9, -1], turn: [0, 0, 154], size: 1.15 }),
      pipe('#14a3a8', '#fff3dc', 3, { at: [0.6, -1.4, 0.4], turn: [0, 0, -24], size: 1 }),
      ...pipePair(-8, 0, 0.4, 5.9, 1.3),
    ],
    drawAction: () =>
      whirlpool('#5a2fd0', '#ff8fe0', { at: [2.4, 3.6, -0.4], turn: [-14, -14, 0], size: 1.9 }),
  },
};
