import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { drawToss, momentsOf, poseAt, resting, sideUp, times } from './toss.ts';

test.each([
  ['never heads', [0, 1], [1]],
  ['never tails', [3, 0], [0]],
  ['either', [1, 1], [0, 1]],
  ['either, without any weight', [0, 0], [0, 1]],
])('%s', (_, weights, expected) => {
  const sides = Array.from({ length: 60 }, (__, i) => drawToss(weights, seedFrom(`gift ${i}`), 0).side);
  expect(new Set(sides)).toEqual(new Set(expected));
});

test('wherever the coin rests, it lands on the drawn side, in whole turns from there', () => {
  for (let i = 0; i < 40; i++) {
    const tosses = [0, 180, 360 * 7, 180 * 41].map((from) =>
      drawToss([1, 1], seedFrom(`gift ${i}`), from, i % 4 === 0),
    );
    expect(new Set(tosses.map(({ side }) => side)).size).toBe(1);
    for (const { side, from, to } of tosses) {
      expect([sideUp(to), (to - from) % 180]).toEqual([side, 0]);
      expect(to - from).toBeGreaterThanOrEqual(720);
    }
  }
});

test.each([
  ['drops in', true, false, 2500],
  ['lies there', false, false, 2290],
  ['drops in, with less motion', true, true, 1220],
  ['lies there, with less motion', false, true, 1010],
])('a coin that %s never jumps on its way', (_, dropsIn, isStill, rest) => {
  const length = times(isStill);
  const toss = drawToss([1, 1], seedFrom('gift'), 180, isStill);
  expect(momentsOf(length, dropsIn).rest).toBe(rest);
  const poses = Array.from({ length: rest + 2 }, (__, ms) => poseAt(toss, ms, length, dropsIn));
  expect(poses.at(-1)).toEqual(resting(toss.to));
  for (const [i, pose] of poses.entries()) {
    const before = poses[i - 1] ?? pose;
    expect(Math.abs(pose.y - before.y)).toBeLessThan(1.1);
    expect(Math.abs(pose.spin - before.spin)).toBeLessThan(4);
    expect(Math.abs(pose.scale - before.scale)).toBeLessThan(0.02);
    expect(Math.abs(pose.wobble - before.wobble)).toBeLessThan(isStill ? 1 : 9.1);
  }
});
