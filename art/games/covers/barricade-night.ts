import { figure } from '../../figure/figure.ts';
import { house, moon } from '../../props/outdoors.ts';
import { crate } from '../../props/things.ts';
import { zombie } from '../../props/zombie.ts';
import { far } from '../../studio/bake.ts';
import { felt, gloss, glow, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, type Point, post } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

const light = {
  sun: [0.4, 0.9, 0.9] as Point,
  sunColour: '#ffe4b8',
  sunPower: 1.9,
  sky: '#a8f0c8',
  ground: '#3f8a6a',
  skyPower: 0.75,
  rim: '#9fff6a',
  rimPower: 2.2,
};
const pot = group([
  ball(gloss('#ff4b4b'), [1.08, 0.86, 1.06], { at: [0, 2.62, 0.02] }),
  ball(gloss('#fff4e0'), [1.2, 0.1, 1.18], { at: [0, 2.6, 0.04] }),
  pill(matte('#2b2638'), 0.12, 1.1, { at: [1.62, 2.62, 0], turn: [0, 0, 90] }),
]);
/** A rubber plunger on a tube: it does no harm, and it sticks. */
const blaster = group([
  pill(gloss('#ff8a1f'), 0.26, 1.7, { turn: [90, 0, 0], at: [0, 0, 0.4] }),
  post(gloss('#ffd23f'), 0.2, 0.2, 0.5, { at: [0, -0.55, 0] }),
  pill(matte('#c98a4b'), 0.09, 1.2, { turn: [90, 0, 0], at: [0, 0, 1.6] }),
  lathe(
    gloss('#ff3b47'),
    [
      [0, 0.3],
      [0.16, 0.28],
      [0.3, 0.05],
      [0.5, -0.2],
      [0.42, -0.22],
      [0, 0],
    ],
    { at: [0, 0, 2.2], turn: [-90, 0, 0] },
  ),
]);
const soldier = (
  pose: 'push' | 'cheer',
  mood: 'strain' | 'wow' | 'angry',
  where: { at: Point; turn?: Point; size: number },
) =>
  figure(
    {
      top: '#5f8a4a',
      sleeves: 'long',
      legs: '#4a6a3a',
      dress: 'belt',
      dressColour: '#3a2a1a',
      pose,
      stance: { right: [0.6, 1.45, 1.1], left: [-0.3, 1.3, 1.1] },
      holds: { right: blaster },
      face: { mood },
      with: [pot],
    },
    where,
  );
const sofa = (at: Point, turn: Point, size = 1) =>
  group(
    [
      box(felt('#e05a4a'), 4, 0.9, 1.7, { at: [0, 0.7, 0], round: 0.32 }),
      box(felt('#e05a4a'), 4, 1.7, 0.7, { at: [0, 1.35, -0.7], round: 0.32 }),
      ...[-1, 1].map((side) => box(felt('#c94a3c'), 0.7, 1.3, 1.8, { at: [side * 2, 0.9, 0], round: 0.3 })),
      ...[-0.85, 0.85].map((x) => box(felt('#f07a68'), 1.6, 0.42, 1.4, { at: [x, 1.2, 0.1], round: 0.18 })),
    ],
    { at, turn, size },
  );
const door = (at: Point, turn: Point, colour = '#3f8fa8') =>
  group(
    [
      box(matte(colour), 1.9, 3.2, 0.3, { round: 0.12 }),
      ...[-0.75, 0.75].map((y) => box(matte('#5fb0c4'), 1.3, 1.1, 0.12, { at: [0, y, 0.14], round: 0.05 })),
      ball(gold(), 0.14, { at: [0.7, 0, 0.25] }),
    ],
    { at, turn },
  );
const village = () => [
  box(matte('#35604f'), 60, 1, 40, { at: [0, -1.6, -8] }),
  far(moon('#e8ffc4', { at: [-1.2, 5, -24], size: 2.5 })),
  ...(
    [
      [-7, -10, '#3a6a5a'],
      [6.6, -10, '#2f5a50'],
      [2.6, -13, '#3a6a5a'],
      [-3, -14, '#2f5a50'],
    ] as const
  ).map(([x, z, wall]) => house(wall, '#1d3f3a', { at: [x, -1.1, z], size: 1.6 })),
];

export const cover: Cover = {
  landscape: () => ({
    view: { ...WIDE, at: [0, 2.5, 0], lens: 25 },
    light,
    things: [
      ...village(),
      zombie({}, { at: [2.7, -1.1, 0.4], turn: [0, -54, 0], size: 1.36 }),
      zombie(
        { head: 'pear', body: 'round', top: matte('#4a6ad0'), face: { mood: 'happy', eyes: 'wide' } },
        { at: [5, -1.1, -1.2], turn: [0, -48, 0], size: 1.36 },
      ),
      zombie(
        { head: 'tall', hair: 'mohawk', hairColour: '#d04a7a' },
        { at: [1.9, -1.1, -3.6], turn: [0, -40, 0], size: 1.15 },
      ),
      soldier('push', 'angry', { at: [-2.9, 0.25, -0.8], turn: [0, 24, 0], size: 1.38 }),
      sofa([-2.4, -1.2, 1.3], [0, 22, -5], 1.02),
      door([-5.4, 0.3, 1.2], [-10, 20, 16]),
      group([crate('#c98a4b')], { at: [-0.2, -1.1, 1.9], turn: [0, 30, 0], size: 1 }),
      ball(glow('#ffe27a', 1.2), 0.2, { at: [-5.6, 3.4, 0.8] }),
    ],
  }),
  portrait: () => ({
    view: { ...TALL, focus: { on: [0, 5.6, 0.6], blur: 0.14 } },
    light,
    things: [
      ...village(),
      sofa([0.2, -1.2, 0.3], [0, -6, 2], 1.15),
      sofa([-0.3, 0.9, -0.3], [0, 8, -7], 0.95),
      door([2.5, 0.9, 0], [-8, -14, -18]),
      door([-2.7, 0.7, 0], [-8, 16, 14], '#c98a3f'),
      group([crate('#c98a4b')], { at: [0.1, 2, -0.3], turn: [0, 20, 0], size: 1.15 }),
      soldier('push', 'wow', { at: [0, 3, -0.2], turn: [10, -10, 0], size: 1.16 }),
      zombie(
        { stance: { left: [-0.6, 2.3, 0.4], right: [0.6, 2.5, 0.3] }, face: { look: [0, 1] } },
        { at: [-1.7, -2.2, 2.9], turn: [0, 10, 0], size: 1.15 },
      ),
      zombie(
        {
          head: 'pear',
          top: matte('#4a6ad0'),
          stance: { left: [-0.6, 2.5, 0.3], right: [0.6, 2.2, 0.4] },
          face: { mood: 'happy', eyes: 'wide', look: [0, 1] },
        },
        { at: [1.6, -2.4, 2.9], turn: [0, -12, 0], size: 1.15 },
      ),
    ],
  }),
};
