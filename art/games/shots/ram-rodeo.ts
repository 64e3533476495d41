import type { FigureTraits } from '../../figure/figure.ts';
import { puffs } from '../../props/puffs.ts';
import { bumperCar } from '../../props/ramCar.ts';
import { flame } from '../../props/things.ts';
import { wreckingBall } from '../../props/wreckingBall.ts';
import { gloss, glow } from '../../studio/paint.ts';
import { ball, box, group, type Point, ring } from '../../studio/solids.ts';
import { crashStars, light } from '../covers/ram-rodeo.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const DRIVERS: readonly (readonly [string, FigureTraits])[] = [
  ['#ff9a1f', { hair: 'mohawk', hairColour: '#3fe0a0', topColour: '#ff3f7a' }],
  ['#2f9bff', { colour: '#ffd9e6', ears: 'cat', snout: 'cat' }],
  ['#ff3f7a', { colour: '#8fd14f', ears: 'frog' }],
  ['#fff0d0', { hair: 'buns', hairColour: '#7a3ff2', topColour: '#ffcf33' }],
  ['#3fc96a', { colour: '#c98a63', hair: 'spiky', hairColour: '#2a1a2e', topColour: '#2f9bff' }],
];
/** Curled horns with dark rings. From above, smooth pale ones would look like arms. */
const horns = () =>
  group(
    [-1, 1].flatMap((side) =>
      Array.from({ length: 14 }, (_, i) => {
        const angle = ((170 - i * 31) * Math.PI) / 180;
        const reach = 0.52 - i * 0.024;
        return ball(gloss(i % 2 ? '#e8a33c' : '#ffd67a'), 0.27 - i * 0.012, {
          at: [side * (1.2 + Math.cos(angle) * reach), 1.8 + Math.sin(angle) * reach, 0.45 + i * 0.04],
        });
      }),
    ),
  );
const bumper = (i: number, at: Point, turn: Point, traits: FigureTraits = {}, size = 0.95) => {
  const [colour, driver] = DRIVERS[i] ?? ['#ff9a1f', {}];
  return bumperCar(colour, { mood: i % 2 ? 'wow' : 'angry' }, { ...driver, ...traits }, horns(), {
    at,
    turn,
    size,
  });
};

export const shots: GameScreenshotScenes = {
  view: createGameCamera([0, 0.74, 1], 22)(13.5, [0, 1.1, 0]),
  drawPlace: () => ({
    light,
    sky: ['#0d2b3f', '#0f6b6b', '#3fe0a0'],
    haze: { colour: '#0d2b3f', from: 60, to: 200, most: 0.3 },
    things: [
      group([
        box(gloss('#17304f'), 70, 1, 60, { at: [0, -0.7, 0] }),
        ball(gloss('#5b35b8'), [9.8, 0.3, 7.2], { at: [0, -0.2, 0] }),
        ring(gloss('#3fe0a0'), 9.8, 0.5, { at: [0, 0.3, 0], turn: [90, 0, 0], size: [1, 0.735, 1] }),
        ring(gloss('#7a55d8'), 3.4, 0.14, { at: [0, 0.06, 0.6], turn: [90, 0, 0] }),
        ...Array.from({ length: 18 }, (_, i) =>
          ball(glow(['#3fe0a0', '#ffe27a', '#ff8ac4'][i % 3] ?? '', 1), 0.3, {
            at: [Math.cos(i * 0.349) * 10.8, 0.5, Math.sin(i * 0.349) * 8.2],
          }),
        ),
        bumper(3, [-6.8, 0, -1.6], [0, 70, 0]),
        bumper(4, [6.6, 0, -3], [0, -50, 0]),
      ]),
    ],
  }),
  drawCounterIcon: () => bumper(0, [0, 0, 0], [10, 24, 0]),
  helps: {
    counterValue: 6,
    sticker: 'nitro',
    drawHero: () => [
      bumper(1, [3.7, 0.8, 3], [0, -50, -20], { pose: 'fall', face: { mood: 'dizzy' } }),
      crashStars([1.7, 1.9, 4], 0.75),
    ],
    drawAction: () =>
      group(
        [
          bumper(0, [0, 0, 0], [0, 0, 0], { pose: 'cheer', face: { mood: 'laugh' } }, 1.12),
          ...[-0.7, 0.7].map((x) => flame({ at: [x, 1, -1.7], turn: [-90, 0, 0], size: [1.7, 3.2, 1.7] })),
        ],
        { at: [-1.1, 0, 3], turn: [0, 50, 0] },
      ),
    bubbleTarget: [-1.4, 2.6, 2.4],
  },
  hurts: {
    counterValue: 4,
    counterChange: -2,
    sticker: 'wrecking',
    drawHero: () => [
      bumper(0, [3.3, 2.2, 0.8], [0, 16, -34], { pose: 'fall', face: { mood: 'scared' } }, 1.05),
      bumper(2, [2.5, 0.3, 4.2], [0, 30, -16], { pose: 'fall', face: { mood: 'wow' } }),
      crashStars([0.7, 2.2, 2.6], 0.9),
    ],
    drawAction: () => wreckingBall({ at: [-1.5, 1.9, 2], turn: [0, 0, -8], size: 1.75 }),
    bubbleTarget: [-1.8, 2.6, 1.6],
  },
  strongest: {
    counterValue: 7,
    isGood: true,
    sticker: 'giant',
    drawHero: () => [
      bumper(1, [4.4, 0, 3], [0, 40, 0], { pose: 'cheer', face: { mood: 'scared' } }, 0.8),
      bumper(2, [-3.8, 0, 3.4], [0, -40, 0], { pose: 'cheer', face: { mood: 'scared' } }, 0.8),
      puffs('g', '#b89aff', [-2.6, 0.3, 2.6], [2.8, 0.3, 2.6], 9, { size: 0.9 }),
    ],
    drawAction: () => bumper(0, [0.5, 0, -0.4], [0, 8, 0], { pose: 'cheer', face: { mood: 'laugh' } }, 1.6),
    bubbleTarget: [-0.6, 3, 0.8],
  },
};
