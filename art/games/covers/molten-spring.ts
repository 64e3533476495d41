/*
 * Creates a volcano scene in which a hero leaps between rock blocks above a lava lake. Separate
 * builders make the blocks, the dark walls at the sides and the flying sparks, each with its own
 * seeded generator. The cover's two functions combine them with a shared light and add a halo for
 * each format.
 */
import { figure } from '../../figure/figure.ts';
import { lava } from '../../props/outdoors.ts';
import { spring } from '../../props/things.ts';
import { lavaTitan } from '../../props/titan.ts';
import { createRandom } from '../../studio/random.ts';
import { glow, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, type Point, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * Both pictures use these settings unchanged, so an edit here recolours the two of them.
 */
export const light = {
  sun: [0.3, 0.9, 1] as Point,
  sunColour: '#ffd0a0',
  sunPower: 1.9,
  sky: '#d88a7a',
  ground: '#ff6a1a',
  skyPower: 1,
  rim: '#ff7a1a',
  rimPower: 2.6,
};
/** A block of cooled rock with cracks that still glow. */
export const lavaBlock = (at: Point, size: number, turn = 0, hasSpring = true) => {
  // The seed is made from x and y, so moving a block sideways or up gives it other cracks, while
  // moving it in depth does not.
  const random = createRandom(`b${at[0]}${at[1]}`);
  // The top of the rock is at height 0, so the given position is where something would stand. The
  // front face is at 0.95, and the cracks at 0.96 to 0.98 lie just in front of it.
  return group(
    [
      box(matte('#4a3a4a'), 2.2, 0.9, 1.9, { at: [0, -0.45, 0], edgeRadius: 0.22 }),
      ...Array.from({ length: 3 }, () =>
        tube(
          glow('#ff8a1f', 1),
          [
            [random(-0.9, 0), random(-0.7, -0.2), 0.96],
            [random(-0.2, 0.3), random(-0.6, -0.2), 0.98],
            [random(0.3, 0.9), random(-0.7, -0.2), 0.96],
          ],
          0.055,
        ),
      ),
      hasSpring ? spring(metal('#ffd77a'), 0.5, { at: [0, -1.4, 0], size: [1.5, 1, 1.5] }) : undefined,
    ],
    { at, size, turn: [0, turn, turn * 0.2] },
  );
};
/**
 * The gap is measured to the ball centres. With radii of up to 2.6, a gap of 4 can leave just 1.4
 * free on each side of the middle.
 */
export const craterWalls = (gap: number) => {
  const random = createRandom('crater');
  // Balls rise in steps of 1.1 from -2 to 10.1. Their radius is at least 1.6, so neighbours
  // overlap in height. Both sides draw from one generator, which keeps them from being mirror
  // images.
  return [-1, 1].flatMap((side) =>
    Array.from({ length: 12 }, (_, i) =>
      ball(matte(i % 2 ? '#3a2430' : '#2f1c28'), [random(1.6, 2.6), random(1.6, 2.6), random(1.2, 2)], {
        at: [side * (gap + random(0, 1.4)), -2 + i * 1.1, random(-6, -2)],
      }),
    ),
  );
};
/**
 * The width counts to either side of the middle, while the height is the upper limit above a fixed
 * floor of -0.6.
 */
export const lavaDrops = (seed: string, width: number, height: number) => {
  const random = createRandom(seed);
  return Array.from({ length: 16 }, () =>
    ball(glow('#ff9a2f', 1), random(0.05, 0.16), {
      at: [random(-width, width), random(-0.6, height), random(-1, 2)],
    }),
  );
};

export const cover: Cover = {
  landscape: () => ({
    view: { ...WIDE, lens: 25 },
    light,
    halo: { at: [0.5, 0.1], colour: '#ff7a1a', size: 0.8 },
    things: [
      ...craterWalls(7.2),
      lava(40, 22, { at: [0, -1.2, -4] }),
      lavaTitan({ at: [2.7, 2.7, -5], size: 1.2 }),
      lavaBlock([-4.2, 0.2, 0.4], 1.15, 8),
      lavaBlock([3.7, 0.5, 1.2], 1.15, -10),
      lavaBlock([0.2, -0.5, -2], 0.85, 20),
      figure(
        { ...heroes.cinder, pose: 'jump', face: { mood: 'wow', lookDirection: [1, -0.3] } },
        { at: [-2.1, 0.75, 1], turn: [0, 24, -12], size: 1.42 },
      ),
      ...lavaDrops('m', 6, 4),
    ],
  }),
  // The five blocks form a staircase that alternates between x = -1.9 and 1.9. From first to last
  // they climb from 0.2 to 7.2, move back from 0.2 to -3.4 and shrink from 1.1 to 0.78.
  portrait: () => ({
    view: TALL,
    light,
    halo: { at: [0.5, 0.96], colour: '#ffd9a0', size: 0.34 },
    things: [
      ...craterWalls(4),
      lava(20, 16, { at: [0, -1.9, -2] }),
      ...[0, 1, 2, 3, 4].map((i) =>
        lavaBlock([i % 2 ? 1.9 : -1.9, 0.2 + i * 1.75, 0.2 - i * 0.9], 1.1 - i * 0.08, i * 12 - 20),
      ),
      figure(
        { ...heroes.cinder, pose: 'fly', face: { mood: 'glad', lookDirection: [0.4, 1] } },
        { at: [0, 1.1, 1.5], turn: [0, 12, -10], size: 1.34 },
      ),
      ...lavaDrops('n', 3, 7),
    ],
  }),
};
