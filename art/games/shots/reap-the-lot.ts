import type { Object3D } from 'three';
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { hen } from '../../props/chicken.ts';
import { corn } from '../../props/crops.ts';
import { combineHarvester } from '../../props/machines.ts';
import { monsterTruck } from '../../props/monsterTruck.ts';
import { cloud, house } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { face } from '../../studio/face.ts';
import { felt, glow, matte } from '../../studio/paint.ts';
import { ball, box, group, type Point, post, type Placement } from '../../studio/solids.ts';
import { wheatEar } from '../covers/reap-the-lot.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** Rows of wheat, from x `left` to x `right`. */
const wheat = (seed: string, left: number, right = 14, height = 1.5, near = 3.4) => {
  const random = createRandom(seed);
  const stalks: Object3D[] = [];
  for (let z = near; z > -7; z -= 1)
    for (let x = left; x < right; x += 0.62)
      stalks.push(
        wheatEar([x + random(-0.2, 0.2), 0, z + random(-0.3, 0.3)], random(-1, 1), random(0.8, 1.2) * height),
      );
  return group(stalks);
};
const olive = (at: Point, traits: FigureTraits, tilt = 0) =>
  combineHarvester('#e8333f', figure({ ...heroes.olive, ...traits }, { turn: [0, -50, 0], size: 0.92 }), {
    at,
    turn: [0, 62, tilt],
    size: 0.86,
  });
const bale = (at: Point) =>
  group([post(felt('#f2c04a'), 0.9, 0.9, 1.5, { turn: [90, 0, 0], edgeRadius: 0.2 })], { at });

const farm = () => [
  box(matte('#b97a3a'), 80, 1, 40, { at: [0, -0.5, -8] }),
  withoutShadow(ball(matte('#f2b43a'), [20, 3, 6], { at: [-12, -0.6, -24] })),
  withoutShadow(ball(matte('#ffd068'), [20, 4, 6], { at: [13, -1, -27] })),
  house('#e8333f', '#ffffff', { at: [-9.6, 0, -8], size: 2.3 }),
  withoutShadow(cloud('r', '#ffe9c4', { at: [9, 8.6, -22], size: 1.8 })),
  bale([-9, 0.9, 1]),
  bale([-6.4, 0.9, -4]),
];
const moon = (where: Placement) => {
  const body = group([ball(glow(matte('#dfe6ff'), 0.7), 1)]);
  return withoutShadow(
    group([body, face(body, { mood: 'sleepy', mouth: 'smile', cheeks: '#a8b4ff' })], where),
  );
};

export const shots: GameScreenshotScenes = {
  view: fromSide(14, [0, 4.6, 0]),
  drawPlace: farm,
  drawCounterIcon: () =>
    group(
      [-0.7, 0, 0.7].map((x, i) => wheatEar([x, -1.3, 0], x, i === 1 ? 1.8 : 1.3)),
      { size: 1.2 },
    ),
  helps: {
    counterValue: 2300,
    counterChange: -400,
    sticker: 'hen',
    bubbleSide: 'right',
    drawHero: () => [
      olive([-1.6, 0, -0.8], { pose: 'wave', face: { mood: 'laugh' } }),
      wheat('a', 6.2),
      wheat('b', 2.4, 6.2, 1.5, -2),
    ],
    drawAction: () => [
      hen('#fff6e8', { mood: 'happy' }, { at: [3.6, 1.75, 2.2], turn: [10, -24, 0], size: 1.3 }),
      corn({ at: [2.1, 0.5, 3.4], turn: [0, 0, 70], size: 0.7 }),
      puffs('h', '#ffe08a', [4.8, 0.4, 2.6], [5.8, 1, 2.6], 5, { size: 0.9 }),
    ],
    bubbleTarget: [3.6, 2.6, 2.2],
  },
  hurts: {
    counterValue: 4300,
    counterChange: 2000,
    sticker: 'truck',
    drawHero: () => [
      olive([2.6, 0, -1.4], { pose: 'cheer', face: { mood: 'wow' } }, 3),
      wheat('c', 6.6),
      wheat('d', -10, -5.4, 1.7),
      wheat('e', -5.4, 0.6, 1.6, -1),
    ],
    drawAction: () => [
      monsterTruck('#4f9d3a', { mood: 'laugh' }, { at: [-2.4, 0.2, 2.2], turn: [-6, 34, 0], size: 0.95 }),
      puffs('t', '#a8703a', [-4.4, 0.3, 2.2], [-6.4, 0.8, 2], 8),
    ],
    bubbleTarget: [-2.4, 2.8, 2.4],
  },
  strongest: {
    counterValue: 9999,
    counterChange: 5699,
    sticker: 'biglay',
    drawPlace: () => ({
      sky: ['#10143f', '#2b3a8a', '#7a6fc4'],
      light: {
        sun: [0.5, 0.9, 0.5],
        sunColour: '#e8e2ff',
        sunPower: 1.8,
        sky: '#b0acf4',
        ground: '#3a3a7a',
        skyPower: 0.55,
        rim: '#fff0c8',
        rimPower: 1.4,
      },
      things: [
        ...farm(),
        moon({ at: [4.3, 6.4, -14], size: 2.3 }),
        ...(
          [
            [-10, 9.5],
            [-7, 7],
            [8.6, 9.4],
            [12, 7.4],
            [-13, 7.6],
            [0.4, 7.4],
          ] as const
        ).map(([x, y]) => withoutShadow(ball(glow('#fff6d0', 1.2), 0.14, { at: [x, y, -16] }))),
      ],
    }),
    // The wheat has grown under the harvester, so Olive is higher up.
    drawHero: () => olive([0.2, 2, -0.6], { pose: 'cheer', face: { mood: 'scared' } }, -7),
    drawAction: () => [wheat('f', -14, -3.4, 2.9), wheat('g', 4.2, 14, 2.9), wheat('h', -3.4, 4.2, 1.7, 4)],
    bubbleTarget: [-3.8, 2.8, 3],
  },
};
