/*
 * Runs the tug motion frame by frame until nothing moves, then checks where it rested, how far the
 * rope swung or how often a figure landed. Calls such as `pullRope` and `knockOver` only set
 * speeds and targets, so frames must follow. The last test needs none: it rotates the outline
 * itself.
 */
import { expect, test } from 'vitest';
import { getFigure } from './figures.ts';
import {
  type TugMotion,
  type TugState,
  pullRope,
  knockOver,
  setLeanTargets,
  createTugMotion,
  standUp,
  updateMotion,
} from './motion.ts';
import { getOffsetToStayOnGround } from './puller.ts';

const sizes = { height: 300, fullPullDistance: 60 };
const live: TugState = { sizes, balance: 0, isOver: false };

/**
 * Lets everything move until it rests, at 60 frames a second. Returns how far the rope has moved and how
 * often a figure has hit the ground.
 */
const moveUntilRest = (motion: TugMotion, state: TugState) => {
  let [frames, maxDistance, landings] = [0, 0, 0];
  while (updateMotion(motion, state, 1 / 60, () => landings++)) {
    maxDistance = Math.max(maxDistance, Math.abs(motion.ropePosition.value));
    if (++frames > 600) throw new Error('The figures never rest');
  }
  return { maxDistance, landings };
};

test('the rope comes to rest according to the score, and the leader leans back', () => {
  const motion = createTugMotion();
  setLeanTargets(motion, 0.5);
  moveUntilRest(motion, { ...live, balance: 0.5 });
  // Springs snap to their targets at rest, so exact values work: -0.5 * 60 = -30 here, then -4 - 8
  // * 0.5 = -8 and 4 - 8 * 0.5 = 0.
  expect(motion.ropePosition.value).toBe(-30);
  expect(motion.pullers.map(({ lean }) => lean.value)).toEqual([-8, 0]);
});

test('many gifts at once don’t throw a figure out of the frame', () => {
  const motion = createTugMotion();
  // Each pull adds 60 * 9.2 = 552 px/s, which is also the limit, so 50 pulls are no faster than
  // one.
  for (let i = 0; i < 50; i++) pullRope(motion, 0, 1, sizes);
  expect(moveUntilRest(motion, live).maxDistance).toBeLessThan(1.4 * sizes.fullPullDistance);
});

test('the loser lands once, lies still, and stands up again', () => {
  const motion = createTugMotion();
  const [, loser] = motion.pullers;
  knockOver(loser, 1, 140);
  // The figure bounces, but only its first impact is reported.
  expect(moveUntilRest(motion, { ...live, isOver: true }).landings).toBe(1);
  expect([loser.fall.value, motion.slack]).toEqual([loser.fallTarget, 1]);
  expect(loser.fallTarget).toBeLessThan(0);
  // Changes only targets; the frames after it raise the figure and tighten the rope.
  standUp(motion);
  moveUntilRest(motion, live);
  expect([loser.fall.value, motion.slack]).toEqual([0, 0]);
});

test('the lowest point of a falling figure stays on the ground', () => {
  const size = { width: 140, height: 150 };
  const figure = getFigure('red', false);
  const getLowestY = (degrees: number): number => {
    const radians = (degrees * Math.PI) / 180;
    const [, offsetY] = getOffsetToStayOnGround(figure, size, degrees);
    // y grows downward, so the largest value is the lowest point.
    return Math.max(
      ...figure.outline.map(
        ([x, y]) => 75 + (x * 140 - 70) * Math.sin(radians) + (y * 150 - 75) * Math.cos(radians) + offsetY,
      ),
    );
  };
  for (const degrees of [10, 40, 72, -72]) expect(getLowestY(degrees)).toBeCloseTo(getLowestY(0));
});
