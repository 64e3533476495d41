import { expect, test } from 'vitest';
import { figureOf } from './figures.ts';
import {
  type TugMotion,
  type TugState,
  heave,
  knockOver,
  leanBy,
  newMotion,
  standUp,
  stepTug,
} from './motion.ts';
import { fallenBy } from './puller.ts';

const sizes = { height: 300, travel: 60 };
const live: TugState = { sizes, standing: 0, isOver: false };

/** Lets it move until it rests, at 60 frames a second; answers how far the rope went and how often somebody fell. */
const settle = (motion: TugMotion, state: TugState) => {
  let [frames, furthest, landings] = [0, 0, 0];
  while (stepTug(motion, state, 1 / 60, () => landings++)) {
    furthest = Math.max(furthest, Math.abs(motion.rig.at));
    if (++frames > 600) throw new Error('It never rests');
  }
  return { furthest, landings };
};

test('the rope comes to rest where the round stands, and the leader leans back', () => {
  const motion = newMotion();
  leanBy(motion, 0.5);
  settle(motion, { ...live, standing: 0.5 });
  expect(motion.rig.at).toBe(-30);
  expect(motion.pullers.map(({ lean }) => lean.at)).toEqual([-8, 0]);
});

test('a rush of gifts throws nobody out of the picture', () => {
  const motion = newMotion();
  for (let i = 0; i < 50; i++) heave(motion, 0, 1, sizes);
  expect(settle(motion, live).furthest).toBeLessThan(1.4 * sizes.travel);
});

test('the loser lands once, lies still, and stands up again', () => {
  const motion = newMotion();
  const [, loser] = motion.pullers;
  knockOver(loser, 1, 140);
  expect(settle(motion, { ...live, isOver: true }).landings).toBe(1);
  expect([loser.fall.at, motion.slack]).toEqual([loser.fallsTo, 1]);
  expect(loser.fallsTo).toBeLessThan(0);
  standUp(motion);
  settle(motion, live);
  expect([loser.fall.at, motion.slack]).toEqual([0, 0]);
});

test('whatever is lowest of a falling figure stays on the ground', () => {
  const size = { width: 140, height: 150 };
  const art = figureOf('red', false);
  const lowest = (degrees: number): number => {
    const turn = (degrees * Math.PI) / 180;
    const [, down] = fallenBy(art, size, degrees);
    return Math.max(
      ...art.hull.map(
        ([x, y]) => 75 + (x * 140 - 70) * Math.sin(turn) + (y * 150 - 75) * Math.cos(turn) + down,
      ),
    );
  };
  for (const degrees of [10, 40, 72, -72]) expect(lowest(degrees)).toBeCloseTo(lowest(0));
});
