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
import { getFallOffset } from './puller.ts';

const sizes = { height: 300, travel: 60 };
const live: TugState = { sizes, balance: 0, isOver: false };

/** Lets it move until it rests, at 60 frames a second; answers how far the rope went and how often somebody fell. */
const moveUntilRest = (motion: TugMotion, state: TugState) => {
  let [frames, maxDistance, landings] = [0, 0, 0];
  while (updateMotion(motion, state, 1 / 60, () => landings++)) {
    maxDistance = Math.max(maxDistance, Math.abs(motion.rig.value));
    if (++frames > 600) throw new Error('It never rests');
  }
  return { furthest: maxDistance, landings };
};

test('the rope comes to rest where the round stands, and the leader leans back', () => {
  const motion = createTugMotion();
  setLeanTargets(motion, 0.5);
  moveUntilRest(motion, { ...live, balance: 0.5 });
  expect(motion.rig.value).toBe(-30);
  expect(motion.pullers.map(({ lean }) => lean.value)).toEqual([-8, 0]);
});

test('a rush of gifts throws nobody out of the picture', () => {
  const motion = createTugMotion();
  for (let i = 0; i < 50; i++) pullRope(motion, 0, 1, sizes);
  expect(moveUntilRest(motion, live).furthest).toBeLessThan(1.4 * sizes.travel);
});

test('the loser lands once, lies still, and stands up again', () => {
  const motion = createTugMotion();
  const [, loser] = motion.pullers;
  knockOver(loser, 1, 140);
  expect(moveUntilRest(motion, { ...live, isOver: true }).landings).toBe(1);
  expect([loser.fall.value, motion.slack]).toEqual([loser.fallTarget, 1]);
  expect(loser.fallTarget).toBeLessThan(0);
  standUp(motion);
  moveUntilRest(motion, live);
  expect([loser.fall.value, motion.slack]).toEqual([0, 0]);
});

test('whatever is lowest of a falling figure stays on the ground', () => {
  const size = { width: 140, height: 150 };
  const art = getFigure('red', false);
  const getLowestY = (degrees: number): number => {
    const turn = (degrees * Math.PI) / 180;
    const [, offsetY] = getFallOffset(art, size, degrees);
    return Math.max(
      ...art.hull.map(
        ([x, y]) => 75 + (x * 140 - 70) * Math.sin(turn) + (y * 150 - 75) * Math.cos(turn) + offsetY,
      ),
    );
  };
  for (const degrees of [10, 40, 72, -72]) expect(getLowestY(degrees)).toBeCloseTo(getLowestY(0));
});
