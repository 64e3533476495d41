import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { casePrizes } from './cards.ts';
import { caseSizes } from './layout.ts';
import { SETTLE_MS, drawRun, offsetAt } from './run.ts';

test.each([
  ['equal odds are common', [5, 5], [0, 0], 5],
  ['half as often is a step, a thirty-second the last', [32, 16, 8, 3, 1.5, 1, 0], [0, 1, 2, 3, 4, 5, 5], 32],
  ['no odds at all are equal ones', [0, 0, 0], [0, 0, 0], 1],
])('%s', (_, weights, steps, first) => {
  const prizes = casePrizes(
    weights.map((weight, index) => ({ text: '', weight, action: '', color: '', img: '', index })),
  );
  expect(prizes.map((prize) => prize.step)).toEqual(steps);
  expect(prizes[0]?.weight).toBe(first);
});

test('the strip only slows down, runs a little past its stop and springs back onto it', () => {
  const way = { to: -5000, over: -20 };
  const frames = Array.from({ length: 5200 + SETTLE_MS + 1 }, (_, ms) => offsetAt(way, ms, 5200));
  const speeds = frames.slice(1).map((offset, i) => (frames[i] ?? 0) - offset);
  expect(frames[0]).toBeCloseTo(0);
  expect(frames.at(-1)).toBe(-5000);
  expect(Math.max(...speeds)).toBe(speeds[0]);
  expect(Math.min(...frames)).toBeGreaterThan(-5025);
  expect(Math.min(...speeds)).toBeGreaterThan(-0.5);
});

test('it never stops where two cards could have won', () => {
  for (let gift = 0; gift < 300; gift++) {
    const { winner, within } = drawRun([1, 0, 2], seedFrom(`m${gift}`));
    expect(winner).not.toBe(1);
    expect(Math.abs(within - 0.5)).toBeLessThanOrEqual(0.18);
  }
});

test.each([
  [900, 300],
  [200, 900],
  [1080, 1920],
  [1, 1],
])('in a frame of %i × %i there is a reel, and cards beside the winner', (width, height) => {
  const { reel, card } = caseSizes(width, height, true);
  expect(reel).toBeGreaterThanOrEqual(40);
  if (width > 1) expect(card * 2.5).toBeLessThan(width);
});
