import { figure, type FigureTraits } from '../../figure/figure.ts';
import { hand } from '../../props/hand.ts';
import { sun } from '../../props/outdoors.ts';
import { puffs, splash } from '../../props/puffs.ts';
import { starOutline } from '../../props/shapes.ts';
import { barrel, firework, flame } from '../../props/things.ts';
import { snowflake } from '../../props/tools.ts';

import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt, gloss, glow, matte, metal, paint, striped } from '../../studio/paint.ts';
import {
  ball,
  box,
  group,
  lathe,
  pill,
  type Point,
  post,
  ring,
  slab,
  tube,
  type Placement,
} from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** The distance between two barrels of water, which is the length of one level. */
export const BARREL_DISTANCE = 8;
const LANTERNS = ['#ff3b2f', '#ff8a1f', '#ff4b8a', '#ffc21f'];
export const paperLantern = (colour: string, where: Placement, glowStrength = 0.55) =>
  group(
    [
      lathe(glow(striped(colour, '#ffd9a0', 'rays', 8), glowStrength), [
        [0, -0.7],
        [0.4, -0.68],
        [0.78, 0],
        [0.4, 0.68],
        [0, 0.7],
      ]),
      ...[-0.72, 0.72].map((y) => post(matte('#ffd23f'), 0.36, 0.36, 0.16, { at: [0, y - 0.08, 0] })),
      pill(matte('#ffd23f'), 0.07, 0.8, { at: [0, -1.1, 0] }),
    ],
    where,
  );
const stall = (i: number, x: number) => {
  const wall = ['#7a1f4a', '#8f2a3f', '#6a1f5c', '#94323a'][i % 4] ?? '';
  const height = [4.4, 3.4, 5, 3.8][i % 4] ?? 4;
  return withoutShadow(
    group(
      [
        box(matte(wall), 3.7, height, 2, { at: [0, height / 2, 0], edgeRadius: 0.16 }),
        post(matte(['#ff8a1f', '#7a3ff2', '#ffc21f', '#2fa6d8'][i % 4] ?? ''), 2.9, 1.1, 1, {
          at: [0, height - 0.1, 0],
          sides: 4,
          turn: [0, 45, 0],
          edgeRadius: 0.2,
        }),
        ...[-0.85, 0.85].map((side) =>
          box(glow('#ffc060', 0.5), 0.8, 1.1, 0.2, { at: [side, height * 0.55, 1], edgeRadius: 0.09 }),
        ),
      ],
      { at: [x, 0, -7] },
    ),
  );
};
export const waterBarrel = (where: Placement) =>
  group(
    [
      barrel('#2f8fd0', { size: 1.9 }),
      post(gloss('#7fe0ff'), 0.82, 0.82, 0.14, { at: [0, 1.98, 0] }),
      ring(metal('#ffd23f'), 0.86, 0.1, { at: [0, 2.06, 0], turn: [90, 0, 0] }),
    ],
    where,
  );
/** The festival's street after Zip has run `runDistance` units. The scenery repeats every 16 units. */
export const festivalStreet = (runDistance = 0) => {
  const row = <T>(gap: number, count: number, make: (i: number, x: number) => T) => {
    const first = Math.floor(runDistance / gap);
    return Array.from({ length: count }, (_, n) => {
      const i = first + n - Math.floor(count / 2) + 1;
      return make(((i % 4) + 4) % 4, i * gap - runDistance);
    });
  };
  return {
    sky: ['#3d0a3a', '#a81c3c', '#ff7a2a'],
    haze: { colour: '#ff7a2a', from: 40, to: 100 },
    light: {
      sun: [0.5, 0.9, 0.9] as Point,
      sunColour: '#ffd6a8',
      sunPower: 1.9,
      sky: '#ff9a8a',
      ground: '#a83a5a',
      rim: '#ffb52e',
      rimPower: 2,
    },
    things: [
      withoutShadow(firework('#ff8fb0', '#ffe27a', { at: [-8.5, 10.4, -16], size: 2.4 })),
      withoutShadow(firework('#6fd8ff', '#ffffff', { at: [9, 9.6, -16], size: 2 })),
      box(matte('#6a2c6c'), 60, 1, 9, { at: [0, -0.5, 0.5] }),
      withoutShadow(box(matte('#4f1840'), 60, 1, 4, { at: [0, -0.62, 7] })),
      ...row(4, 10, (i, x) =>
        withoutShadow(
          box(matte(i % 2 ? '#a04c92' : '#8a3f80'), 3.8, 0.2, 0.8, { at: [x, -0.02, 4.6], edgeRadius: 0.09 }),
        ),
      ),
      ...row(4, 9, stall),
      ...row(4, 9, (i, x) =>
        withoutShadow(paperLantern(LANTERNS[i] ?? '', { at: [x, 7.9 - (i % 2) * 0.5, -4.6], size: 0.85 })),
      ),
      ...row(BARREL_DISTANCE, 4, (_, x) => waterBarrel({ at: [x, 0, 0] })),
    ],
  };
};

/** The firework on Zip's back, with a fuse of `fuseLength` units behind it. `sway` makes the fuse wave. */
export const rocketBackpack = (fuseLength: number, sway = 0, sparkSize = 1) => {
  const getFusePoint = (fuseShare: number): Point => [
    Math.sin(fuseShare * 3 + sway) * 0.16 * fuseShare,
    0.55 - fuseShare * fuseLength * 0.12 + Math.sin(fuseShare * 4.5 + sway) * 0.32 * fuseShare,
    -1 - fuseShare * fuseLength,
  ];
  const end = getFusePoint(1);
  return group([
    post(striped('#ff5a1f', '#ffffff', 'rows', 0.36), 0.5, 0.5, 1.8, {
      at: [0, 0.7, -0.95],
      edgeRadius: 0.12,
    }),
    post(gloss('#7a3ff2'), 0.68, 0.06, 1, { at: [0, 2.45, -0.95], edgeRadius: 0.12 }),
    ...(fuseLength > 0.05
      ? [
          tube(
            matte('#ffe9c0'),
            [[0, 0.8, -0.95], getFusePoint(0.15), getFusePoint(0.4), getFusePoint(0.7), end],
            0.11,
          ),
          group(
            [
              ball(glow('#fff6c0', 2), 0.3),
              ...Array.from({ length: 8 }, (_, i) =>
                pill(glow(i % 2 ? '#ff8a1f' : '#ffd23f', 1.4), 0.09, i % 2 ? 0.5 : 0.72, {
                  at: [0, Math.cos(i * 0.785) * 0.6, Math.sin(i * 0.785) * 0.6],
                  turn: [i * 45, 0, 0],
                }),
              ),
            ],
            { at: end, size: sparkSize, turn: [sway * 40, 0, 0] },
          ),
        ]
      : []),
  ]);
};
export const heroWithRocketBackpack = (
  traits: FigureTraits,
  fuseLength: number,
  where: Placement,
  sway = 0,
) =>
  figure(
    { ...heroes.zip, extraObjects: [rocketBackpack(fuseLength, sway)], ...traits },
    { turn: [0, 62, 0], size: 1.15, ...where },
  );

/** Light mist in front of the stalls: Zip is dark, and the night is too. */
const mist = () =>
  withoutShadow(
    box(paint('#7a55c4', { opacity: 0.3, glow: 0.3, roughness: 1, lacquer: 0 }), 60, 16, 0.1, {
      at: [0, 5, -5.4],
    }),
  );
/** The burning fuse, from Zip's back to a spark as large as a head. */
const fuse = (from: Point, to: Point) => [
  tube(matte('#fff0c8'), [from, [(from[0] + to[0]) / 2, Math.min(from[1], to[1]) - 0.5, from[2]], to], 0.15),
  sun('#ffd23f', { at: [to[0], to[1], to[2] + 0.1], size: 0.52 }),
];
/** The barrel of water that Zip runs to. It already splashes. */
const goal = () => [
  waterBarrel({ at: [3.4, 0, 0.4], size: 1.3 }),
  splash('g', '#6fe0ff', 1.3, { at: [3.4, 2.7, 0.4] }),
];

export const shots: GameScreenshotScenes = {
  view: fromSide(13, [0, 4.6, 0]),
  drawPlace: () => {
    const place = festivalStreet(-3.3);
    return { ...place, things: [...place.things, mist()] };
  },
  drawCounterIcon: () => paperLantern('#ff3b2f', { turn: [0, 0, -8], size: 1.15 }, 0.15),
  helps: {
    counterValue: 7,
    sticker: 'freeze',
    drawHero: () => [
      ...goal(),
      // Zip is seen from the side, so that the fuse visibly leads to the firework on his back.
      heroWithRocketBackpack({ pose: 'run', face: { mood: 'glad' } }, 0, {
        at: [1, 0.1, 0.8],
        turn: [0, 72, 0],
        size: 1.3,
      }),
    ],
    drawAction: () => [
      tube(
        matte('#fff0c8'),
        [
          [-0.4, 0.9, 0.9],
          [-1.4, 0.5, 0.9],
          [-2.5, 0.9, 0.5],
        ],
        0.15,
      ),
      flame({ at: [-2.5, 0.7, 0.4], size: [1.1, 1.3, 1.1] }),
      group(
        [
          box(paint('#5fc8ff', { opacity: 0.6, glow: 0.25, roughness: 0.1, lacquer: 1 }), 2.5, 2.4, 1.5, {
            edgeRadius: 0.3,
          }),
          // Snow on top and icicles below, so that the block is recognisable as ice.
          ball(felt('#ffffff'), [1.4, 0.42, 0.9], { at: [0, 1.25, 0] }),
          ball(felt('#ffffff'), [0.7, 0.4, 0.7], { at: [0.5, 1.5, 0.1] }),
          ...[-0.9, -0.35, 0.3, 0.85].map((x, i) =>
            tube(
              gloss('#e6f8ff'),
              [
                [x, 1, 0.8],
                [x, i % 2 ? 0.1 : 0.45, 0.85],
              ],
              [0.2, 0.03],
            ),
          ),
          group([snowflake(gloss('#ffffff'))], { at: [-1.5, 2.3, 0.6], size: 0.42 }),
          group([snowflake(gloss('#ffffff'))], { at: [-2, 0.5, 0.8], size: 0.3 }),
        ],
        { at: [-2.5, 1.25, -0.2], turn: [0, 14, 6] },
      ),
    ],
    bubbleTarget: [-2.7, 1.8, -0.4],
  },
  hurts: {
    counterValue: 3,
    sticker: 'slap',
    bubbleSide: 'right',
    drawHero: () => [
      ...goal(),
      ...fuse([-2, 2, 0.6], [-3.5, 1.3, 1.6]),
      heroWithRocketBackpack({ pose: 'fall', face: { mood: 'dizzy' } }, 0, {
        at: [-1.5, 1.4, 0.8],
        turn: [0, 20, 36],
        size: 1.35,
      }),
      puffs('s', '#ffc0a8', [0, 0, 0], [-2.4, 0.3, 0], 6, { at: [0, 0.3, 1], size: 0.8 }),
    ],
    drawAction: () => [
      hand('#ffcfa8', gloss('#7a3ff2'), { at: [2.2, 3, 1.4], turn: [0, -34, 34], size: 1.5 }),
      slab(gloss('#ffd21f'), starOutline(9, 0.6), 0.4, { at: [0.2, 4, 1.8], size: 1 }),
    ],
    bubbleTarget: [1.6, 4.2, 1.4],
  },
  strongest: {
    counterValue: 0,
    counterChange: -3,
    sticker: 'reset',
    drawHero: () => [
      heroWithRocketBackpack(
        {
          pose: 'fall',
          face: { mood: 'wow' },
          extraObjects: [
            group(
              [rocketBackpack(0), flame({ at: [0, 0.8, -0.95], turn: [0, -60, 180], size: [1.5, 2.2, 1.5] })],
              {
                at: [0, -1, 0.45],
                size: 1.65,
              },
            ),
          ],
        },
        0,
        { at: [1.6, 3, 0.6], turn: [0, 48, -18], size: 1.05 },
      ),
    ],
    drawAction: () => [
      puffs('r', '#f4f0ff', [0, 0, 0], [-2.6, 0.2, 0.4], 8, { at: [-1, 0.4, 0.4] }),
      puffs('q', '#f4f0ff', [0, 0, 0], [2.4, 0.2, 0.4], 8, { at: [-0.6, 0.4, 0.4] }),
      firework('#ffe27a', '#ff5a1f', { at: [-0.7, 1.2, 0], size: 1.7 }),
    ],
    bubbleTarget: [0, 4, 0.4],
  },
};
