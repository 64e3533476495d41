/*
 * Samples random flights, of single hearts and of bursts, in frames of several shapes, and checks
 * that each heart stays between the sides, below the top and nearly upright. The case's name seeds
 * the random numbers.
 */
import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { type Origin, type FlightArea, createHeartBurst, createHeartFlight, getHeartPose } from './flight.ts';

/**
 * The factor never drops below 0.3: the 720 × 200 frame would give 0.28, so `heartSize` is 16.8 px
 * there.
 */
const createArea = (w: number, h: number, origin: Origin, isMotionReduced = false): FlightArea => ({
  w,
  h,
  heartSize: 56 * Math.max(0.3, Math.min(w / 360, h / 720)),
  origin,
  isMotionReduced,
});

test.each([
  ['a frame of the usual size', createArea(360, 720, 'bottom-right'), { x: 288, y: 686 }],
  ['the bottom left corner', createArea(360, 720, 'bottom-left'), { x: 20, y: 686 }],
  ['a large portrait frame', createArea(1080, 1920, 'bottom'), { x: 540, y: 1800 }],
  ['a narrow frame', createArea(200, 900, 'center'), { x: 100, y: 450 }],
  ['a flat frame', createArea(720, 200, 'bottom'), { x: 360, y: 190 }],
  ['reduced motion', createArea(360, 720, 'bottom', true), { x: 180, y: 686 }],
])('hearts stay upright and inside the frame: %s', (name, area, start) => {
  const random = seedFrom(name);
  const launches = [
    ...Array.from({ length: 200 }, () => ({ start })),
    ...createHeartBurst(area, start, 32, random),
  ];
  for (const options of launches) {
    const flight = createHeartFlight(area, options, random);
    // Opacity is 0 at the exact start and end of a flight, so the samples leave both out.
    for (let share = 0.05; share < 1; share += 0.05) {
      const { x, y, size, tilt, opacity } = getHeartPose(flight, share * flight.lifeSeconds, area.w);
      expect(Math.min(x, area.w - x)).toBeGreaterThanOrEqual(size / 2 - 0.01);
      expect(y).toBeGreaterThan(0);
      // The base tilt reaches 0.2 either way, and the swing adds up to 0.2.
      expect(Math.abs(tilt)).toBeLessThanOrEqual(0.4);
      expect(opacity).toBeGreaterThan(0);
    }
  }
});

test('a frame of 1 × 1 px causes no invalid numbers', () => {
  const area = createArea(1, 1, 'bottom-right');
  const flight = createHeartFlight(area, { start: { x: 1, y: 1 } }, seedFrom('tiny'));
  expect(Object.values(getHeartPose(flight, 1, 1)).every(Number.isFinite)).toBe(true);
});
