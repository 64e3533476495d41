import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { SETTLE_MS, planSpin, getRotation, getWedgeAt } from './spin.ts';

test('the wheel stops on the winning wedge, not close to an edge, after five to eight turns', () => {
  for (const wedges of [2, 3, 6, 16]) {
    const wedgeAngle = 360 / wedges;
    const weights = Array.from({ length: wedges }, (_, i) => i % 3);
    let from = -100;
    for (let gift = 0; gift < 200; gift++) {
      const spin = planSpin(weights, seedFrom(`m${gift}#0`), from);
      expect(weights[spin.winningWedge]).toBeGreaterThan(0);
      expect((from - spin.endRotation) / 360).toBeGreaterThanOrEqual(5);
      expect((from - spin.endRotation) / 360).toBeLessThan(8);
      // The final position, and the furthest ones to which the wheel swings before it stops.
      for (const rotation of [
        spin.endRotation,
        spin.endRotation - spin.swingBackDegrees,
        spin.endRotation + 0.2 * wedgeAngle,
      ]) {
        expect(getWedgeAt(rotation, wedges)).toBe(spin.winningWedge);
      }
      from = spin.endRotation;
    }
  }
});

test('the wheel slows down evenly, never jumps, and ends exactly at its final position', () => {
  const spin = planSpin([1, 1, 1, 1, 1, 1], seedFrom('m1#0'), 0);
  const frames = Array.from({ length: (6500 + SETTLE_MS) / 10 + 1 }, (_, i) =>
    getRotation(spin, i * 10, 6500),
  );
  const steps = frames.slice(1).map((rotation, i) => (frames[i] ?? 0) - rotation);
  expect(frames[0]).toBe(0);
  expect(frames.at(-1)).toBe(spin.endRotation);
  expect(Math.max(...steps)).toBe(steps[0]);
  expect(Math.min(...steps)).toBeGreaterThan(-0.5);
  const slowingSteps = steps.slice(0, 649);
  expect(slowingSteps).toEqual(slowingSteps.toSorted((a, b) => b - a));
});
