/*
 * Builds the cover scenes of muddy cars in a car wash, with a figure who rides a sponge on one car
 * or throws a sponge at a row of three. Both scenes start from the same floor and striped wall,
 * and end with foam near the ground and floating bubbles. The figure and the sponge are separate
 * objects that only look connected through their coordinates. Whoever moves one has to move the
 * other, and the car below them too.
 */
import { figure } from '../../figure/figure.ts';
import { rollerBrush } from '../../props/machines.ts';
import { muddyCar } from '../../props/muddyCar.ts';
import { bubble } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { star } from '../../props/shapes.ts';
import { sponge } from '../../props/sponge.ts';
import { createRandom } from '../../studio/random.ts';
import { glow, matte, striped } from '../../studio/paint.ts';
import { box, group, type Point, post } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * The panels are 3.4 wide and 3.4 apart, so they form an unbroken band. Their centres run from x
 * -18.7 to 18.7, which covers the full width of the 40-wide wall. They sit slightly in front of
 * it, at z -5.4 against -6.
 */
export const carWash = () => [
  box(matte('#4a5fd0'), 40, 1, 16, { at: [0, -1.6, 1] }),
  box(matte('#3a6cf0'), 40, 24, 0.6, { at: [0, 7, -6] }),
  ...Array.from({ length: 12 }, (_, i) =>
    box(matte(i % 2 ? '#ff8ac8' : '#ffffff'), 3.4, 1.1, 0.4, {
      at: [(i - 5.5) * 3.4, 6.4, -5.4],
      edgeRadius: 0.16,
    }),
  ),
];
/**
 * The two points lie 0.8 to each side of `at`, so a patch of foam is centred there. The seed tells
 * patches in one scene apart.
 */
export const foam = (seed: string, at: Point) =>
  puffs(seed, '#ffffff', [-0.8, 0, 0], [0.8, 0.1, 0], 9, { at });
/**
 * The seed is the same for each call, so both covers start from the same series of draws,
 * stretched to their own width and height. A larger count adds bubbles after the existing ones and
 * leaves those in place. Heights start at 0, not at the floor.
 */
const bubbles = (count: number, width: number, height: number) => {
  const random = createRandom('bubbles');
  return Array.from({ length: count }, () =>
    bubble({ at: [random(-width, width), random(0, height), random(0.5, 2.5)], size: random(0.14, 0.42) }),
  );
};

export const cover: Cover = {
  // The sponge and the rider share nearly the same spot, at y 2.85 and 2.75 above the car. The
  // extra group around each roller exists to turn and place it.
  landscape: () => ({
    view: { ...WIDE, at: [0.2, 3.3, 0], lens: 24 },
    things: [
      ...carWash(),
      ...[-5.4, 5.6].map((x) =>
        group([rollerBrush('#ff7ac6', '#ffffff', 6, 0.85)], { at: [x, 1.6, -2.6], turn: [0, 0, 90] }),
      ),
      muddyCar('#ffc21f', 0.1, 'm', { at: [0.1, -1.1, 0.2], turn: [0, -16, 0], size: 2.05 }),
      figure(
        {
          ...heroes.suds,
          pose: 'ride',
          stance: { leftHand: [-1.2, 1.9, 0.4], rightHand: [1.15, 1.2, 0.5] },
          face: { mood: 'laugh' },
        },
        { at: [0.1, 2.75, -0.1], turn: [0, 8, -8], size: 0.98 },
      ),
      sponge({ at: [0.2, 2.85, 0.1], turn: [0, -16, -4], size: 1.05 }),
      star(glow('#ffffff', 0.7), { at: [3.4, 2, 1.6], size: 0.42 }),
      star(glow('#ffffff', 0.7), { at: [2.3, 0.7, 2.2], size: 0.26 }),
      foam('a', [3.7, -1, 2]),
      foam('b', [-3.6, -1.1, 2.3]),
      foam('c', [1, -1.2, 2.8]),
      ...bubbles(16, 6, 5),
    ],
  }),
  // The cars come down and forward in steps: y 2.2, 0.9 and -1.1 at z -5, -2.6 and 1. Their sizes
  // grow from 1.05 to 1.6, which strengthens the depth. This view gives all its camera values
  // itself and takes none from a preset.
  portrait: () => ({
    view: { from: [0, 7.5, 15.5], at: [0, 2.5, 0], lens: 32 },
    things: [
      ...carWash(),
      post(striped('#ffffff', '#ff7ac6', 'rows', 0.6), 0.36, 0.36, 9, { at: [-3.5, -1.1, -4] }),
      post(striped('#ffffff', '#ff7ac6', 'rows', 0.6), 0.36, 0.36, 9, { at: [3.5, -1.1, -4] }),
      muddyCar('#ff5a5a', 1.6, 'x', { at: [1.1, 2.2, -5], turn: [0, -62, 0], size: 1.05 }),
      muddyCar('#3fd0a0', 1.6, 'y', { at: [-1.5, 0.9, -2.6], turn: [0, -64, 0], size: 1.3 }),
      muddyCar('#ffc21f', -0.2, 'z', { at: [1.2, -1.1, 1], turn: [0, -58, 0], size: 1.6 }),
      figure(
        { ...heroes.suds, pose: 'throw', face: { mood: 'laugh' } },
        { at: [-1.3, -1.1, 3.2], turn: [-8, 14, 0], size: 1.22 },
      ),
      sponge({ at: [0.9, 2.55, 3.4], turn: [10, 20, 24], size: 0.72 }),
      foam('a', [0.9, -1.2, 4.4]),
      foam('b', [2.8, -1.1, 3.2]),
      ...bubbles(18, 3.4, 7),
    ],
  }),
};
