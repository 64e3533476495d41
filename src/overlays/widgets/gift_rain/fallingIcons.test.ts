/*
 * Tests the falling icons on a simulated clock, in frames of 1/60 s and with a fixed random seed,
 * so each run repeats exactly. The clock carries on from one run to the next, so the order of
 * adding, running, clearing and resizing matters.
 */
import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { createFallingIcons } from './fallingIcons.ts';

const FRAME_MS = 1000 / 60;

const createTestShower = ({ maxIcons = 120, w = 720, h = 720, isMotionReduced = false } = {}) => {
  let now = 1000;
  let landingCount = 0;
  const shower = createFallingIcons<string>({
    maxIcons,
    isMotionReduced,
    random: seedFrom('rain'),
    onLand: () => landingCount++,
  });
  shower.resize(w, h);
  return {
    shower,
    landingCount: () => landingCount,
    now: () => now,
    /** Returns whether all icons lie still after this time. */
    run(ms: number): boolean {
      const end = now + ms;
      let isMoving = true;
      for (; now < end && isMoving; now += FRAME_MS) isMoving = shower.advanceFrame(FRAME_MS / 1000, now);
      // The loop stops early once the heap is still, so the clock jumps ahead to the full time.
      now = Math.max(now, end);
      return !isMoving;
    },
  };
};
const createDrops = (count: number, size = 64) =>
  Array.from({ length: count }, () => ({ sticker: 'rose', size }));

test.each([
  ['60 small icons', 60, 64, {}],
  ['more icons than fit side by side', 120, 128, {}],
  ['icons in a wide frame', 80, 64, { w: 2560, h: 720 }],
  ['icons in a narrow frame', 60, 100, { w: 720, h: 3240 }],
  ['300 icons', 300, 40, { maxIcons: 300 }],
  ['icons with reduced motion', 60, 64, { isMotionReduced: true }],
])('%s come to rest inside the frame, and each lands once', (_, count, size, options) => {
  const { shower, run, landingCount } = createTestShower(options);
  // Must match the defaults of `createTestShower`.
  const { w = 720, h = 720 } = options as { w?: number; h?: number };
  shower.add(createDrops(count, size));
  expect(run(45 * count + 30_000)).toBe(true);
  expect(landingCount()).toBe(count);
  for (const { x, y, r } of shower.icons()) {
    expect(x).toBeGreaterThanOrEqual(r - 0.01);
    expect(x).toBeLessThanOrEqual(w - r + 0.01);
    expect(y).toBeLessThanOrEqual(h - r);
  }
});

test('many icons fall one after another, and the oldest disappear', () => {
  const { shower, run } = createTestShower({ maxIcons: 20 });
  shower.add(createDrops(50));
  run(FRAME_MS);
  // The clock starts at 1000 and the first drop is due at 0, so the 90 ms of catch-up allow drops
  // due at 910, 955 and 1000 after the first.
  expect(shower.icons()).toHaveLength(4);
  run(450);
  expect(shower.icons().length).toBeLessThanOrEqual(14);
  run(3000);
  // Only 20 icons may wait, so 30 of the 50 never fell.
  expect(shower.icons()).toHaveLength(20);
  shower.add(createDrops(10));
  run(1500);
  expect(shower.icons()).toHaveLength(20);
});

test('`clear` removes the heap, but no icons that still fall', () => {
  const { shower, run, now } = createTestShower();
  shower.add(createDrops(40));
  run(8000);
  shower.add(createDrops(1));
  run(100);
  shower.clear(now());
  // The 40 landed icons start to fade 17.5 ms apart, so the last is gone after 39 * 17.5 + 520 =
  // 1202.5 ms.
  run(1300);
  expect(shower.icons()).toHaveLength(1);
});

test('when the frame becomes narrower, all icons are inside it at once', () => {
  const { shower, run } = createTestShower();
  shower.add(createDrops(40));
  run(8000);
  shower.resize(300, 720);
  shower.wake();
  // No frame has run since the resize, so `resize` itself must move the icons.
  expect(Math.max(...shower.icons().map(({ x, r }) => x + r))).toBeLessThanOrEqual(300.01);
  expect(run(10_000)).toBe(true);
});
