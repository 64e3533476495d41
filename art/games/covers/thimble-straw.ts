/*
 * Builds the wide and tall covers of a small farmhand, a pitchfork, a thimble and heaps of hay in
 * a barn. Both pictures share the barn and the warm light, and differ in the heaps, the pose and
 * the camera. The floor's upper face is at -1.1; posts and heaps start lower than that, so their
 * lower edges are hidden in it. Loose straw is scattered by a seeded generator.
 */
import { figure } from '../../figure/figure.ts';
import { hayHeap } from '../../props/hay.ts';
import { pitchfork } from '../../props/pitchfork.ts';
import { thimble } from '../../props/thimble.ts';
import { createRandom } from '../../studio/random.ts';
import { glow, matte } from '../../studio/paint.ts';
import { box, group, pill, type Point, post } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * Planks 1.5 wide stand 1.6 apart, from x -12.8 to 12.8, which leaves gaps of 0.1. The glowing
 * strips lie behind the planks' front faces, so they are seen through gaps: the one at x -4 is
 * midway between the planks centred at -4.8 and -3.2.
 */
export const barn = () => [
  ...Array.from({ length: 17 }, (_, i) =>
    box(matte(i % 2 ? '#a83c2a' : '#b84a34'), 1.5, 24, 0.5, {
      at: [(i - 8) * 1.6, 6, -6.5],
      edgeRadius: 0.08,
    }),
  ),
  ...[-4, 1.5, 5.6].map((x) => box(glow('#ffd98a', 0.5), 0.16, 24, 0.1, { at: [x, 6, -6.7] })),
  ...[-5.4, 5.4].map((x) => post(matte('#7a3a22'), 0.45, 0.45, 12, { at: [x, -1.5, -4.6], sides: 4 })),
  box(matte('#7a3a22'), 20, 0.7, 0.7, { at: [0, 5.9, -4.6], edgeRadius: 0.14 }),
  box(matte('#c98a4b'), 40, 1, 20, { at: [0, -1.6, 0] }),
];
/**
 * Returns 26 separate straws already placed in the scene, not a group, so callers spread the
 * result and cannot turn or scale it as a whole.
 */
const flying = (seed: string, at: Point, spread: number) => {
  const random = createRandom(seed);
  // The spread applies fully to x, by 0.7 to y and not at all to z, which stays within 1 of the
  // centre. A spread of 1.8 gives 1.8 to either side and 1.26 up or down.
  return Array.from({ length: 26 }, () =>
    pill(matte(random.pick(['#ffe07a', '#e8b838'])), 0.06, random(0.5, 1), {
      at: [at[0] + random(-spread, spread), at[1] + random(-spread, spread) * 0.7, at[2] + random(-1, 1)],
      turn: [random(0, 180), random(0, 180), random(0, 180)],
    }),
  );
};
/**
 * The sun needs the cast because a plain array in an object would be typed number[], without a
 * fixed length.
 */
export const light = {
  sun: [0.7, 0.9, 0.6] as Point,
  sunColour: '#ffe0a0',
  rim: '#ff9a5a',
  ground: '#ffb06a',
};

export const cover: Cover = {
  // The pitchfork is a ready-made object, not a function taking a placement, so the group around
  // it carries the tilt and offset for the hand.
  landscape: () => ({
    view: WIDE,
    light,
    things: [
      ...barn(),
      hayHeap(
        'w',
        [
          [
            [3.4, -1.4, -1.6],
            [3.9, 5.6, 2.6],
          ],
          [
            [0.6, -1.4, -0.8],
            [3, 3, 2.2],
          ],
          [
            [5.6, -1.4, 0.4],
            [2.4, 2.8, 2],
          ],
        ],
        170,
      ),
      thimble({ at: [2.9, 1.25, 2.1], turn: [10, -20, -24], size: 0.98 }),
      figure(
        {
          ...heroes.midge,
          pose: 'throw',
          holds: { rightHand: group([pitchfork], { turn: [0, 0, 30], at: [0.2, 0.5, 0] }) },
          stance: { leftHand: [-1.1, 1.2, 0.6] },
          face: { mood: 'wow', lookDirection: [1, 0] },
        },
        { at: [-2.4, -1.1, 1.2], turn: [0, 24, 0], size: 1.36 },
      ),
      ...flying('f', [-1, 4.2, 1], 1.8),
    ],
  }),
  // The tall heaps stand left and right at x -2.6 and 2.7, which keeps the middle open for the
  // thimble at x 0. The figure hangs above it at x -0.1, so the two should keep nearly the same x.
  portrait: () => ({
    view: TALL,
    light,
    things: [
      ...barn(),
      hayHeap(
        't',
        [
          [
            [-2.6, -1.4, -1.4],
            [2.6, 6.6, 2],
          ],
          [
            [2.7, -1.4, -1.4],
            [2.5, 7.4, 2],
          ],
          [
            [0, -1.4, -2.8],
            [3, 5.6, 2],
          ],
          [
            [-2.6, -1.6, 1],
            [1.9, 2.6, 1.4],
          ],
          [
            [2.7, -1.6, 1],
            [1.9, 2.9, 1.4],
          ],
        ],
        230,
      ),
      thimble({ at: [0, -0.1, 1.6], turn: [0, 0, 12], size: 1.02 }),
      figure(
        {
          ...heroes.midge,
          pose: 'fall',
          stance: { leftHand: [-1.35, 2, 0.5], rightHand: [0.75, 0.6, 1.15], bodyTurn: [14, 0, 0] },
          face: { mood: 'glad', eyes: 'wide', lookDirection: [0.1, -1] },
        },
        { at: [-0.1, 1.9, 0.9], turn: [0, 8, 6], size: 1.36 },
      ),
      ...flying('g', [0, 5.4, 1.6], 2.2),
    ],
  }),
};
