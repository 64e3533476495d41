/*
 * Checks `toss.ts` from the draw to the resting coin: the odds, the side the coin lands on, and
 * the path between. Fixed gift names serve as seeds, so the draws don't change between runs.
 */
import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import {
  createToss,
  getTossSchedule,
  getCoinPose,
  getRestingPose,
  getSideUp,
  getTossDurations,
} from './toss.ts';

test.each([
  ['a side without odds never wins: heads', [0, 1], [1]],
  ['a side without odds never wins: tails', [3, 0], [0]],
  ['with equal odds, both sides win', [1, 1], [0, 1]],
  ['without any odds, both sides win', [0, 0], [0, 1]],
])('%s', (_, weights, expected) => {
  const sides = Array.from({ length: 60 }, (__, i) => createToss(weights, seedFrom(`gift ${i}`), 0).side);
  expect(new Set(sides)).toEqual(new Set(expected));
});

test('the coin lands on the drawn side, whichever side was up before', () => {
  for (let i = 0; i < 40; i++) {
    // These angles start with heads, tails, heads and tails up. Every fourth gift uses reduced
    // motion, whose two turns give the minimum of 720 degrees below.
    const tosses = [0, 180, 360 * 7, 180 * 41].map((from) =>
      createToss([1, 1], seedFrom(`gift ${i}`), from, i % 4 === 0),
    );
    expect(new Set(tosses.map(({ side }) => side)).size).toBe(1);
    for (const { side, from, to } of tosses) {
      expect([getSideUp(to), (to - from) % 180]).toEqual([side, 0]);
      expect(to - from).toBeGreaterThanOrEqual(720);
    }
  }
});

test.each([
  ['drops in', true, false, 2500],
  ['lies there', false, false, 2290],
  ['drops in, with less motion', true, true, 1220],
  ['lies there, with less motion', false, true, 1010],
])('the coin moves without a jump when it %s', (_, dropsIn, isMotionReduced, rest) => {
  const times = getTossDurations(isMotionReduced);
  const toss = createToss([1, 1], seedFrom('gift'), 180, isMotionReduced);
  // For example, 330 drop + 170 wind-up + 1150 flight + 110 and 90 hops + 650 rattle = 2500.
  expect(getTossSchedule(times, dropsIn).endMs).toBe(rest);
  // One pose per millisecond, so the limits below are per millisecond. The last pose is past the
  // end.
  const poses = Array.from({ length: rest + 2 }, (__, ms) => getCoinPose(toss, ms, times, dropsIn));
  expect(poses.at(-1)).toEqual(getRestingPose(toss.to));
  for (const [i, pose] of poses.entries()) {
    const previousPose = poses[i - 1] ?? pose;
    expect(Math.abs(pose.y - previousPose.y)).toBeLessThan(1.1);
    expect(Math.abs(pose.spin - previousPose.spin)).toBeLessThan(4);
    expect(Math.abs(pose.scale - previousPose.scale)).toBeLessThan(0.02);
    // The rattle starts at 9 degrees straight after a hop that ends near 0. Reduced motion has no
    // rattle.
    expect(Math.abs(pose.wobble - previousPose.wobble)).toBeLessThan(isMotionReduced ? 1 : 9.1);
  }
});
