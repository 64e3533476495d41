import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { type Disc, simulateHeapStep } from './heap.ts';

const walls = { left: 0, right: 300, floor: 400 };

test.each([
  [1, 20],
  [60, 20],
  [140, 13],
])('a heap of %i discs comes to rest inside the glass, and no disc overlaps another', (count, radius) => {
  const random = seedFrom(`heap ${count}`);
  const discs: Disc[] = [];
  let steps = 0;
  let isMoving = true;
  for (; isMoving && steps < 5000; steps++) {
    if (discs.length < count && steps % 5 === 0) {
      discs.push({ x: radius + random() * (300 - 2 * radius), y: -radius, vx: random() - 0.5, vy: 0 });
    }
    isMoving = simulateHeapStep(discs, radius, walls) || discs.length < count;
  }
  expect(steps).toBeLessThan(count * 5 + 300);
  const gaps = discs.flatMap((disc, i) =>
    discs.slice(i + 1).map(({ x, y }) => Math.hypot(x - disc.x, y - disc.y)),
  );
  expect(Math.min(2 * radius, ...gaps)).toBeGreaterThan(2 * radius * 0.85);
  for (const { x, y } of discs) {
    expect(x).toBeGreaterThanOrEqual(radius - 0.01);
    expect(x).toBeLessThanOrEqual(300 - radius + 0.01);
    expect(y).toBeLessThanOrEqual(400 - radius + 0.01);
  }
});

test('without walls, all discs fall out', () => {
  const disc = { x: 50, y: 380, vx: 0, vy: 0 };
  for (let i = 0; i < 100; i++) expect(simulateHeapStep([disc], 20)).toBe(true);
  expect(disc.y).toBeGreaterThan(2000);
});
