/*
 * Runs the shower without a canvas or real time: the clock here advances by one frame per call,
 * and chance is seeded. Strings serve as stickers, since the shower only passes them on.
 */
import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { shower } from './shower.ts';

const FRAME_MS = 1000 / 60;

const rain = ({ most = 120, w = 720, h = 720, isStill = false } = {}) => {
  let now = 1000;
  let landings = 0;
  const sky = shower<string>({ most, isStill, chance: seedFrom('rain'), land: () => landings++ });
  sky.resize(w, h);
  return {
    sky,
    landings: () => landings,
    now: () => now,
    /** Answers whether it has come to rest by then. */
    run(ms: number): boolean {
      const end = now + ms;
      let moves = true;
      for (; now < end && moves; now += FRAME_MS) moves = sky.frame(FRAME_MS / 1000, now);
      // After an early rest the clock still jumps to the end, as if the full time had passed.
      now = Math.max(now, end);
      return !moves;
    },
  };
};
const drops = (count: number, size = 64) => Array.from({ length: count }, () => ({ sticker: 'rose', size }));

// No case has more drops than `most`: the queue would discard the surplus, and the landings would
// fall short.
test.each([
  ['a heap of roses', 60, 64, {}],
  ['more than fits beside each other', 120, 128, {}],
  ['a flat, wide frame', 80, 64, { w: 2560, h: 720 }],
  ['a strip', 60, 100, { w: 720, h: 3240 }],
  ['three hundred', 300, 40, { most: 300 }],
  ['with less motion', 60, 64, { isStill: true }],
])('%s comes to rest inside the frame, each landed once', (_, count, size, options) => {
  const { sky, run, landings } = rain(options);
  const { w = 720, h = 720 } = options as { w?: number; h?: number };
  sky.add(drops(count, size));
  expect(run(45 * count + 30_000)).toBe(true);
  expect(landings()).toBe(count);
  for (const { x, y, r } of sky.icons()) {
    expect(x).toBeGreaterThanOrEqual(r - 0.01);
    expect(x).toBeLessThanOrEqual(w - r + 0.01);
    expect(y).toBeLessThanOrEqual(h - r);
  }
});

test('a rush pours one by one, and the oldest make room', () => {
  const { sky, run } = rain({ most: 20 });
  // Only the last 20 get into the queue.
  sky.add(drops(50));
  run(FRAME_MS);
  // At 1000 ms the queue may lag 90 ms behind, so drops leave for 910, 955 and 1000 as well as the
  // first.
  expect(sky.icons()).toHaveLength(4);
  run(450);
  // The next are due from 1045 to 1450 ms, ten at most.
  expect(sky.icons().length).toBeLessThanOrEqual(14);
  run(3000);
  expect(sky.icons()).toHaveLength(20);
  sky.add(drops(10));
  run(1500);
  expect(sky.icons()).toHaveLength(20);
});

test('the heap goes, what still falls stays', () => {
  const { sky, run, now } = rain();
  sky.add(drops(40));
  run(8000);
  sky.add(drops(1));
  run(100);
  sky.clear(now());
  // Forty icons start to fade 17.5 ms apart, the last after 682.5 ms. With 520 ms of fading, all
  // are gone after about 1203 ms.
  run(1300);
  expect(sky.icons()).toHaveLength(1);
});

test('a narrower frame takes everything in at once', () => {
  const { sky, run } = rain();
  sky.add(drops(40));
  run(8000);
  sky.resize(300, 720);
  sky.wake();
  // No frame has run since the resize, so `resize` itself must have moved the icons.
  expect(Math.max(...sky.icons().map(({ x, r }) => x + r))).toBeLessThanOrEqual(300.01);
  expect(run(10_000)).toBe(true);
});
