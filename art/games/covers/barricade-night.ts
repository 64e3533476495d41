/*
 * Builds two night scenes in which a soldier holds out against zombies behind loose furniture.
 * Both layouts share the same lighting and the same backdrop of ground, moon and houses, and add
 * their own barricade and characters in front. Everything is placed by hand in scene coordinates,
 * so nothing follows when a neighbour is moved.
 */
import { house, moon } from '../../props/outdoors.ts';
import { sofa } from '../../props/sofa.ts';
import { soldier } from '../../props/soldier.ts';
import { crate } from '../../props/things.ts';
import { zombie } from '../../props/zombie.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { glow, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, type Point } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * Both layouts use this one object, so a change of colour or power shows in both. The cast to
 * Point is needed because a plain array literal would be typed as number[].
 */
export const light = {
  sun: [0.4, 0.9, 0.9] as Point,
  sunColour: '#ffe4b8',
  sunPower: 1.9,
  sky: '#a8f0c8',
  ground: '#3f8a6a',
  skyPower: 0.75,
  rim: '#9fff6a',
  rimPower: 2.2,
};
/**
 * The parts are laid out around the middle of the door, so it also turns about its middle. The
 * panels reach z 0.2 and the door's own face lies at 0.15, which makes them stand out by 0.05.
 */
export const looseDoor = (at: Point, turn: Point, colour = '#3f8fa8') =>
  group(
    [
      box(matte(colour), 1.9, 3.2, 0.3, { edgeRadius: 0.12 }),
      ...[-0.75, 0.75].map((y) =>
        box(matte('#5fb0c4'), 1.3, 1.1, 0.12, { at: [0, y, 0.14], edgeRadius: 0.05 }),
      ),
      ball(gold(), 0.14, { at: [0.7, 0, 0.25] }),
    ],
    { at, turn },
  );
/**
 * The ground is 1 thick around y -1.6, so its top lies at -1.1, the height at which the houses
 * stand. The const assertion keeps each row a tuple; without it x, z and wall would all be typed
 * as string or number.
 */
const village = () => [
  box(matte('#35604f'), 60, 1, 40, { at: [0, -1.6, -8] }),
  withoutShadow(moon('#e8ffc4', { at: [-1.2, 5, -24], size: 2.5 })),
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
  // The spread comes first, so this aim and lens replace those of WIDE. The soldier on the left
  // turns by 24 degrees and the zombies on the right by -40 to -54, so the two sides face each
  // other.
  landscape: () => ({
    view: { ...WIDE, at: [0, 2.5, 0], lens: 25 },
    light,
    things: [
      ...village(),
      zombie({}, { at: [2.7, -1.1, 0.4], turn: [0, -54, 0], size: 1.36 }),
      zombie(
        { head: 'pear', body: 'round', topColour: matte('#4a6ad0'), face: { mood: 'happy', eyes: 'wide' } },
        { at: [5, -1.1, -1.2], turn: [0, -48, 0], size: 1.36 },
      ),
      zombie(
        { head: 'tall', hair: 'mohawk', hairColour: '#d04a7a' },
        { at: [1.9, -1.1, -3.6], turn: [0, -40, 0], size: 1.15 },
      ),
      soldier('push', 'angry', { at: [-2.9, 0.25, -0.8], turn: [0, 24, 0], size: 1.38 }),
      sofa({ at: [-2.4, -1.2, 1.3], turn: [0, 22, -5], size: 1.02 }),
      looseDoor([-5.4, 0.3, 1.2], [-10, 20, 16]),
      group([crate('#c98a4b')], { at: [-0.2, -1.1, 1.9], turn: [0, 30, 0], size: 1 }),
      ball(glow('#ffe27a', 1.2), 0.2, { at: [-5.6, 3.4, 0.8] }),
    ],
  }),
  // The barricade is a stack: sofas at y -1.2 and 0.9, the crate at 2 and the soldier at 3.
  // Changing the height or size of one piece means adjusting those above it, and the focus point
  // at y 5.6 if the soldier moves. The two zombies stand lower and nearer, with raised hands and
  // eyes turned up.
  portrait: () => ({
    view: { ...TALL, focus: { on: [0, 5.6, 0.6], blur: 0.14 } },
    light,
    things: [
      ...village(),
      sofa({ at: [0.2, -1.2, 0.3], turn: [0, -6, 2], size: 1.15 }),
      sofa({ at: [-0.3, 0.9, -0.3], turn: [0, 8, -7], size: 0.95 }),
      looseDoor([2.5, 0.9, 0], [-8, -14, -18]),
      looseDoor([-2.7, 0.7, 0], [-8, 16, 14], '#c98a3f'),
      group([crate('#c98a4b')], { at: [0.1, 2, -0.3], turn: [0, 20, 0], size: 1.15 }),
      soldier('push', 'wow', { at: [0, 3, -0.2], turn: [10, -10, 0], size: 1.16 }),
      zombie(
        {
          stance: { leftHand: [-0.6, 2.3, 0.4], rightHand: [0.6, 2.5, 0.3] },
          face: { lookDirection: [0, 1] },
        },
        { at: [-1.7, -2.2, 2.9], turn: [0, 10, 0], size: 1.15 },
      ),
      zombie(
        {
          head: 'pear',
          topColour: matte('#4a6ad0'),
          stance: { leftHand: [-0.6, 2.5, 0.3], rightHand: [0.6, 2.2, 0.4] },
          face: { mood: 'happy', eyes: 'wide', lookDirection: [0, 1] },
        },
        { at: [1.6, -2.4, 2.9], turn: [0, -12, 0], size: 1.15 },
      ),
    ],
  }),
};
