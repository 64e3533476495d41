/*
 * Builds the wide and tall covers of a ball breaking through the pink floors of a spiral tower.
 * The floors, the tower and the flying fragments share one palette. Fragments are spread in a ring
 * round a given point by a seeded generator made anew for each call.
 */
import { roundFloor, helixTower } from '../../props/helix.ts';
import { rubberBall } from '../../props/rubberBall.ts';
import { balloon } from '../../props/treasures.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss } from '../../studio/paint.ts';
import { box, group, type Point } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';

const PINK = ['#ff6fa8', '#ffffff', '#ff9cc4'];
/**
 * With a count of 0 the array is empty, so the division by count is never reached.
 */
const pieces = (seed: string, at: Point, spread: number, count: number) => {
  const random = createRandom(seed);
  return group(
    Array.from({ length: count }, (_, i) => {
      // Dividing by count closes the ring evenly for any number of pieces: 13 pieces stand about
      // 27.7 degrees apart.
      const angle = (i / count) * Math.PI * 2;
      // Drawn once and used for both x and y, so a piece moves in or out along its own direction.
      // A spread of 2.5 gives distances from 1.875 to 2.875.
      const out = random(0.75, 1.15) * spread;
      // The factor 0.8 on y flattens the ring into an oval.
      return box(gloss(random.pick(PINK)), random(0.4, 0.9), random(0.3, 0.6), 0.32, {
        at: [Math.cos(angle) * out, Math.sin(angle) * out * 0.8, random(-0.5, 1.6)],
        turn: [random(0, 180), random(0, 180), random(0, 180)],
        edgeRadius: 0.1,
      });
    }),
    { at },
  );
};

export const cover: Cover = {
  landscape: () => ({
    view: { ...WIDE, roll: -5 },
    things: [
      helixTower(6, PINK, 2.6, 3.4, { at: [3.4, 6.4, -5], turn: [8, 0, -6] }),
      roundFloor('#ff6fa8', 4.6, 70, { at: [-0.6, 1.9, -0.8], turn: [58, 30, -6] }),
      pieces('smash', [-1.1, 2.3, 0.8], 2.5, 13),
      rubberBall('#14b8b0', { mood: 'laugh' }, { at: [-1.1, 2.15, 1.9], turn: [0, 12, 10], size: 1.62 }),
      balloon('#ffd23f', { at: [4.9, 4, 0.6], size: 0.85 }),
      balloon('#7a4bd8', { at: [5.7, 3.4, 0.2], size: 0.75 }),
    ],
  }),
  // Six floors go down in steps of 2.5, from 2.4 to -10.1, each turned 40 degrees beyond the one
  // above, from -90 to 110. The fallback colour satisfies the type check on indexing; i % 3 stays
  // inside the three-entry palette.
  portrait: () => ({
    view: { from: [0, 12.5, 9], at: [0, 0.9, 0], lens: 34 },
    things: [
      ...Array.from({ length: 6 }, (_, i) =>
        roundFloor(PINK[i % 3] ?? '#ff6fa8', 3.3, 96, {
          at: [0, 2.4 - i * 2.5, 0],
          turn: [0, -90 + i * 40, 0],
        }),
      ),
      helixTower(1, PINK, 12, 0.6, { at: [0, 3.4, 0] }),
      rubberBall(
        '#14b8b0',
        { mood: 'wow', lookDirection: [0, -1] },
        { at: [0.2, 3.3, 2.5], turn: [-38, 4, -8], size: 1.3 },
      ),
      pieces('t', [0.2, 2, 2.6], 1.9, 9),
    ],
  }),
};
