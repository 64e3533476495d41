/*
 * Shows a figure with a lit firework strapped to its back rushing towards a tub of water, at a run
 * in the wide layout and in a leap over steps in the tall one. The firework is one object built at
 * load time and handed to the figure as an extra object, so it follows the figure's placement in
 * both layouts. Its sparks form a ring round the fuse's end, and their 36 degree steps match the
 * 0.63 radians used for their positions. The night skyline, lanterns and tub are functions called
 * by both layouts.
 */
import { figure } from '../../figure/figure.ts';
import { puffs, splash } from '../../props/puffs.ts';
import { barrel, firework } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { glow, gloss, matte, metal, striped } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, type Point, post, ring, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

const light = {
  sun: [0.5, 0.9, 0.9] as Point,
  sunColour: '#ffcf9a',
  sunPower: 2.1,
  sky: '#ff9a8a',
  ground: '#a83a5a',
  rim: '#ffb52e',
  rimPower: 2.2,
};
/**
 * The origin is the middle of the body, not the hanging point. A post grows upwards from its
 * position, so the 0.08 subtracted, half the collar's 0.16 height, centres the collars on y = 0.72
 * and -0.72, where they cover the body's pointed ends.
 */
const lantern = (colour: string, at: Point, size = 1) =>
  group(
    [
      lathe(glow(striped(colour, '#ffd9a0', 'rays', 8), 0.55), [
        [0, -0.7],
        [0.4, -0.68],
        [0.78, 0],
        [0.4, 0.68],
        [0, 0.7],
      ]),
      ...[-0.72, 0.72].map((y) => post(matte('#ffd23f'), 0.36, 0.36, 0.16, { at: [0, y - 0.08, 0] })),
      pill(matte('#ffd23f'), 0.05, 0.8, { at: [0, -1.1, 0] }),
    ],
    { at, size },
  );
/** The firework on Zip's back, with its burning fuse behind him. */
const rocketBackpack = group([
  post(striped('#ff5a1f', '#ffffff', 'rows', 0.3), 0.46, 0.46, 1.9, {
    at: [0.15, 0.8, -0.85],
    turn: [0, 0, -8],
  }),
  post(gloss('#7a3ff2'), 0.6, 0.05, 0.85, { at: [0.42, 2.65, -0.85], turn: [0, 0, -8] }),
  tube(
    matte('#ffe0b0'),
    [
      [0.1, 0.85, -0.85],
      [-0.3, 0.2, -1.2],
      [-1.2, 0.45, -1.3],
      [-2, 1, -1.2],
    ],
    0.09,
  ),
  ball(glow('#fff0a8', 1.8), 0.26, { at: [-2.05, 1.05, -1.2] }),
  ...Array.from({ length: 10 }, (_, i) =>
    pill(glow(i % 2 ? '#ff8a1f' : '#ffd23f', 1.2), 0.06, 0.42, {
      at: [-2.05 + Math.cos(i * 0.63) * 0.52, 1.05 + Math.sin(i * 0.63) * 0.52, -1.2],
      turn: [0, 0, i * 36 - 90],
    }),
  ),
]);
/**
 * The water, ring and splash heights are fixed numbers that belong with a barrel of size 1.3. To
 * resize the tub use where, which scales all the parts together; changing the barrel alone would
 * separate them. The ring is turned 90 degrees to lie flat round the water, which reaches 1.48.
 */
const tub = (where: { at: Point; size: number }) =>
  group(
    [
      barrel('#3f8fc4', { size: 1.3 }),
      post(gloss('#6fd8ff'), 0.56, 0.56, 0.12, { at: [0, 1.36, 0] }),
      ring(metal('#ffd23f'), 0.6, 0.07, { at: [0, 1.42, 0], turn: [90, 0, 0] }),
      splash('tub', '#9fe8ff', 0.45, { at: [0, 1.3, 0] }),
    ],
    where,
  );
/**
 * The blocks are 3.2 wide and 3.2 apart, so they stand edge to edge from x = -14.4 to 14.4. They
 * are centred on y = 0, so a drawn height of 3 to 6 shows as a roofline between 1.5 and 3.
 */
const night = () => {
  // The generator starts again on every call, which gives both layouts the same roofline.
  const random = createRandom('night');
  return [
    withoutShadow(firework('#ff8fb0', '#ffe27a', { at: [-5.6, 5, -14], size: 2 })),
    withoutShadow(firework('#6fd8ff', '#ffffff', { at: [5.6, 6.4, -15], size: 1.7 })),
    ...Array.from({ length: 9 }, (_, i) =>
      withoutShadow(
        box(matte(i % 2 ? '#4a0f2f' : '#5c1538'), 3.2, random(3, 6), 2, {
          at: [(i - 4) * 3.2, 0, -10],
          edgeRadius: 0.2,
        }),
      ),
    ),
  ];
};

export const cover: Cover = {
  // The lanterns and the cord share z = -3.4, so they line up from any camera angle. Odd lanterns
  // hang 0.5 lower, at 4.7 instead of 5.2. The cord is drawn separately and sags to 5.7 in the
  // middle, so moving the lanterns does not move it.
  landscape: () => ({
    view: WIDE,
    light,
    things: [
      ...night(),
      box(matte('#8a2348'), 40, 1, 12, { at: [0, -1.6, 0] }),
      ...[-5, -2.4, 0.4, 3.4, 5.8].map((x, i) =>
        lantern(['#ff3b2f', '#ff8a1f', '#ff4b8a'][i % 3] ?? '#ff3b2f', [x, 5.2 - (i % 2) * 0.5, -3.4], 0.85),
      ),
      tube(
        matte('#3a0a1f'),
        [
          [-8, 6.4, -3.4],
          [0, 5.7, -3.4],
          [8, 6.4, -3.4],
        ],
        0.05,
      ),
      figure(
        {
          ...heroes.zip,
          extraObjects: [rocketBackpack],
          pose: 'run',
          face: { mood: 'scared', mouth: 'open', lookDirection: [0.6, 0] },
        },
        { at: [-0.5, -1.05, 0.8], turn: [0, 22, 0], size: 1.5 },
      ),
      tub({ at: [4.3, -1.1, 0.6], size: 1.45 }),
      puffs('run', '#ffb59a', [-0.4, 0, 0], [-2.2, 0.3, 0], 7, { at: [-1.9, -0.9, 0.2], size: 0.75 }),
    ],
  }),
  // The nine steps rise by 0.72 and go back by 1.3. Being 0.8 tall and 1.6 deep, they overlap and
  // show no gaps. The last is at z = -7.8, still in front of the skyline at -10. The tub's y of
  // -1.2 is the top of the first step, -1.6 plus half of 0.8, and its z of 3.2 falls within that
  // step's depth.
  portrait: () => ({
    view: { ...TALL, from: [0, 4.6, 17] },
    light,
    things: [
      ...night(),
      ...Array.from({ length: 9 }, (_, i) =>
        box(matte(i % 2 ? '#a83254' : '#8a2348'), 9, 0.8, 1.6, {
          at: [0, -1.6 + i * 0.72, 2.6 - i * 1.3],
          edgeRadius: 0.1,
        }),
      ),
      lantern('#ff3b2f', [-2.5, 5.9, -1], 1.1),
      lantern('#ff8a1f', [2.7, 4.5, -1.4], 0.95),
      lantern('#ff4b8a', [0.9, 7.4, -2], 0.8),
      figure(
        {
          ...heroes.zip,
          extraObjects: [rocketBackpack],
          pose: 'jump',
          face: { mood: 'wow', lookDirection: [0.4, -1] },
        },
        { at: [0.2, 1.6, 1.4], turn: [14, -16, -10], size: 1.36 },
      ),
      tub({ at: [1.3, -1.2, 3.2], size: 1.2 }),
    ],
  }),
};
