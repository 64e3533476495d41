import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { type Origin, type Sky, fan, launch, poseAt } from './flight.ts';

const sky = (w: number, h: number, origin: Origin, isStill = false): Sky => ({
  w,
  h,
  heart: 56 * Math.max(0.3, Math.min(w / 360, h / 720)),
  origin,
  isStill,
});

test.each([
  ['its own frame', sky(360, 720, 'bottom-right'), { x: 288, y: 686 }],
  ['a corner on the left', sky(360, 720, 'bottom-left'), { x: 20, y: 686 }],
  ['a phone’s whole screen', sky(1080, 1920, 'bottom'), { x: 540, y: 1800 }],
  ['a strip', sky(200, 900, 'center'), { x: 100, y: 450 }],
  ['a low frame', sky(720, 200, 'bottom'), { x: 360, y: 190 }],
  ['with less motion', sky(360, 720, 'bottom', true), { x: 180, y: 686 }],
])('hearts stay whole, upright and in the frame: %s', (name, where, from) => {
  const chance = seedFrom(name);
  const launches = [...Array.from({ length: 200 }, () => ({ from })), ...fan(where, from, 32, chance)];
  for (const given of launches) {
    const flight = launch(where, given, chance);
    for (let share = 0.05; share < 1; share += 0.05) {
      const { x, y, size, tilt, opacity } = poseAt(flight, share * flight.life, where.w);
      expect(Math.min(x, where.w - x)).toBeGreaterThanOrEqual(size / 2 - 0.01);
      expect(y).toBeGreaterThan(0);
      expect(Math.abs(tilt)).toBeLessThanOrEqual(0.4);
      expect(opacity).toBeGreaterThan(0);
    }
  }
});

test('a frame without room still draws', () => {
  const where = sky(1, 1, 'bottom-right');
  const flight = launch(where, { from: { x: 1, y: 1 } }, seedFrom('tiny'));
  expect(Object.values(poseAt(flight, 1, 1)).every(Number.isFinite)).toBe(true);
});
