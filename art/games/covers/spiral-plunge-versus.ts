/*
 * Builds the wide and tall covers of two rival balls, one teal and one burning, in front of two
 * spiral towers. Each side has its own three-colour list, which feeds its tower, its floors and
 * its broken pieces, so one edit recolours that side throughout. The scattered pieces come from a
 * seeded generator, and their seeds are part of the picture's design.
 */
import { roundFloor, helixTower } from '../../props/helix.ts';
import { rubberBall } from '../../props/rubberBall.ts';
import { flame } from '../../props/things.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss } from '../../studio/paint.ts';
import { box, group, type Point } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';

/**
 * The tall picture indexes this list and CORAL with i % 3, so both need three entries; with fewer,
 * some floors would fall back to plain white.
 */
export const TEAL = ['#2a6ad0', '#ffffff', '#5fa8f0'];
export const CORAL = ['#ff7a4a', '#ffffff', '#ffb59a'];
/**
 * Ten small boxes in a rough ring round the given point. The step of 0.63 radians is about a tenth
 * of a full turn, so the last piece, at 5.67, stops one step short of the first.
 */
const crumbs = (seed: string, colours: readonly string[], at: Point) => {
  // Every box draws its colour, size, place and turn from this one generator in written order, so
  // adding or moving a draw can change the pieces after it.
  const random = createRandom(seed);
  return group(
    Array.from({ length: 10 }, (_, i) =>
      box(gloss(random.pick(colours)), random(0.3, 0.6), random(0.2, 0.45), 0.26, {
        at: [Math.cos(i * 0.63) * random(1.2, 1.9), Math.sin(i * 0.63) * random(1, 1.6), random(-0.4, 1)],
        turn: [random(0, 180), random(0, 180), random(0, 180)],
        edgeRadius: 0.08,
      }),
    ),
    { at },
  );
};
/**
 * The ball stays at the group's origin and the flames sit behind it at z -0.6 and -0.8, so where
 * moves, turns and scales them as one.
 */
const burning = (where: { at: Point; size: number; turn?: Point }) =>
  group(
    [
      flame({ at: [-0.55, 0.35, -0.6], size: 1.9, turn: [0, 0, 14] }),
      flame({ at: [0.5, 0.45, -0.6], size: 1.7, turn: [0, 0, -12] }),
      flame({ at: [0, 0.5, -0.8], size: 2.2 }),
      rubberBall('#ff4f3f', { mood: 'angry', lookDirection: [-0.8, 0] }),
    ],
    where,
  );

export const cover: Cover = {
  landscape: () => ({
    view: WIDE,
    things: [
      helixTower(6, TEAL, 2.3, 2.7, { at: [-4.1, 6, -2.4], turn: [10, 0, 4] }),
      helixTower(6, CORAL, 2.3, 2.7, { at: [4.1, 6.4, -2.4], turn: [10, 120, -4] }),
      rubberBall(
        '#14a8b8',
        { mood: 'angry', lookDirection: [0.9, 0] },
        { at: [-1.6, 1.5, 1.2], turn: [0, 26, 6], size: 1.38 },
      ),
      burning({ at: [1.7, 2.2, 1.2], turn: [0, -24, -6], size: 1.34 }),
      crumbs('a', TEAL, [-2, 1.6, 0.6]),
      crumbs('b', CORAL, [2, 2.1, 0.4]),
    ],
  }),
  // Each pass yields a left and a right floor, and flat turns the five pairs into single things.
  // Floors drop by 2.2 and turn 50 degrees further per level: the left ones run from 1.6 to -7.2.
  // The right side is 0.8 higher, a difference its tower keeps too (3.6 against 2.8), so move
  // floors and tower together.
  portrait: () => ({
    view: { from: [0, 11, 12], at: [0, 1.5, 0], lens: 34 },
    things: [
      ...Array.from({ length: 5 }, (_, i) => [
        roundFloor(TEAL[i % 3] ?? '#ffffff', 2, 90, {
          at: [-2, 1.6 - i * 2.2, -0.4],
          turn: [0, -60 + i * 50, 0],
        }),
        roundFloor(CORAL[i % 3] ?? '#ffffff', 2, 90, {
          at: [2, 2.4 - i * 2.2, -0.4],
          turn: [0, -130 + i * 50, 0],
        }),
      ]).flat(),
      helixTower(1, TEAL, 11, 0.5, { at: [-2, 2.8, -0.4] }),
      helixTower(1, CORAL, 11, 0.5, { at: [2, 3.6, -0.4] }),
      rubberBall(
        '#14a8b8',
        { mood: 'laugh', lookDirection: [1, 0] },
        { at: [-1.3, 0.9, 3.2], turn: [-36, 14, 0], size: 1.2 },
      ),
      group([burning({ at: [0, 0, 0], size: 1 })], { at: [1.5, 3.7, 2], turn: [-34, -14, 0], size: 1.16 }),
      crumbs('c', TEAL, [-1.4, 1, 2.6]),
    ],
  }),
};
