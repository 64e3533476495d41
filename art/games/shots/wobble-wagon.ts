import { flyingSaucer } from '../../props/aircraft.ts';
import { cloud, hill, tree } from '../../props/outdoors.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { puffs } from '../../props/puffs.ts';
import { flag } from '../../props/things.ts';
import { cloudWithFace } from '../../props/weather.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import type { Mood } from '../../studio/face.ts';
import { glass, matte } from '../../studio/paint.ts';
import { ball, group, pill, type Point, post } from '../../studio/solids.ts';
import { melon, cargoPile, tornado } from '../covers/wobble-wagon.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const otto = (at: Point, tilt: number, mood: Mood, isLoaded = true) =>
  group(
    [
      pickupTruck(
        '#e8433a',
        { mood },
        isLoaded ? group([cargoPile(false)], { size: 0.9, turn: [0, -90, 0] }) : undefined,
        {
          turn: [0, 62, 0],
        },
      ),
    ],
    { at, turn: [0, 0, tilt], size: 0.72 },
  );

export const shots: GameScreenshotScenes = {
  view: fromSide(15, [0, 4, 0]),
  drawPlace: () => [
    withoutShadow(hill('#d9b04a', 14, 6, { at: [-12, -2.4, -22] })),
    withoutShadow(hill('#e8c86a', 16, 7, { at: [12, -3, -26] })),
    withoutShadow(cloud('o1', '#ffffff', { at: [11, 9.6, -22], size: 1.7 })),
    ball(matte('#e0a82e'), [7.6, 3.6, 5], { at: [-7.6, -1.9, 0] }),
    ball(matte('#e8b440'), [7, 3.2, 5], { at: [2.8, -2.2, 0] }),
    ball(matte('#e0a82e'), [7.6, 5.4, 5], { at: [13, -2.2, 0] }),
    ball(matte('#d99a22'), [40, 2, 6], { at: [0, -3, -0.4] }),
    tree('round', '#4f8a3a', { at: [-9.4, 1.4, -3], size: 1.1 }),
    flag('#e8433a', { at: [11.4, 3.1, 0], size: 1.3 }),
  ],
  drawCounterIcon: () => group([pickupTruck('#e8433a', { mood: 'glad' })], { turn: [10, 40, 0] }),
  helps: {
    counterValue: 412,
    counterChange: 60,
    sticker: 'tailwind',
    drawHero: () => [otto([2.6, 1.9, 0.6], 12, 'laugh')],
    drawAction: () => [
      cloudWithFace(
        '#ffffff',
        { mood: 'happy', mouth: 'round' },
        { at: [-3.3, 2.6, 1], turn: [0, 30, 0], size: 1.2 },
      ),
      ...[0, 1, 2].map((i) =>
        pill('#ffffff', 0.14, 1.5, { at: [-0.9 + i * 0.2, 3.6 - i * 0.65, 1.4], turn: [0, 0, 94] }),
      ),
    ],
    bubbleTarget: [-3.3, 3.4, 1],
  },
  hurts: {
    counterValue: 352,
    counterChange: -30,
    sticker: 'ufo',
    drawHero: () => [
      otto([0.8, 1.8, 0.4], -14, 'scared', false),
      melon([3.4, 2, 0.8], 0.6),
      melon([-1.8, 1.6, 1], 0.5),
    ],
    drawAction: () => [
      flyingSaucer('#b7c4e6', false, { at: [0.8, 5.2, 0.4], turn: [14, 0, 6], size: 1.3 }),
      post(glass('#a8ffb8', 0.45), 2.4, 1, 4, { at: [0.8, 1, 0.4] }),
    ],
    bubbleTarget: [0, 5, 0.8],
  },
  strongest: {
    counterValue: 0,
    counterChange: -352,
    sticker: 'tornado',
    drawHero: () => [
      otto([2.4, 3.4, 1.2], 120, 'scared', false),
      melon([-2.8, 3.6, 1], 0.7),
      melon([3.8, 1.2, 1.2], 0.6),
      melon([-1.8, 1.6, 1.6], 0.5),
      puffs('d', '#fff0c4', [-1.6, 1, 1], [2, 1, 1], 8),
    ],
    drawAction: () => tornado([0, 0.8, -0.4], 1.25),
    bubbleTarget: [-0.6, 4.2, 0],
  },
};
