/*
 * Checks the rules that make a spin fair and readable: how odds turn into rarities, how the strip
 * moves, where it stops, and how the frame is divided. The functions under test need no page
 * elements, apart from what they import.
 */
import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { createCasePrizes } from './cards.ts';
import { getPrizeCaseSizes } from './layout.ts';
import { SETTLE_MS, pickCaseSpinResult, getCardStripOffset } from './spin.ts';

test.each([
  ['prizes with equal odds are common', [5, 5], [0, 0], 5],
  [
    'half the odds make a prize one step rarer, and a thirty-second makes it the rarest',
    [32, 16, 8, 3, 1.5, 1, 0],
    [0, 1, 2, 3, 4, 5, 5],
    32,
  ],
  ['prizes without odds are equally likely', [0, 0, 0], [0, 0, 0], 1],
])('%s', (_, weights, steps, firstWeight) => {
  const prizes = createCasePrizes(
    weights.map((weight, index) => ({ text: '', weight, action: '', color: '', img: '', index })),
  );
  // Each step stands for a halving of the best odds, rounded: 32 / 3 is about 3.4 halvings, so
  // step 3. Odds of 0 count as the rarest.
  expect(prizes.map((prize) => prize.rarity)).toEqual(steps);
  expect(prizes[0]?.weight).toBe(firstWeight);
});

test('the strip only slows down, runs a little past its stop and springs back onto it', () => {
  const path = { negativeEndOffset: -5000, overshootPx: 20 };
  // One offset per millisecond, up to and including the end of the settling time.
  const offsets = Array.from({ length: 5200 + SETTLE_MS + 1 }, (_, ms) => getCardStripOffset(path, ms, 5200));
  // Pixels per millisecond, positive while the strip runs left and negative while it springs back.
  const speeds = offsets.slice(1).map((offset, i) => (offsets[i] ?? 0) - offset);
  expect(offsets[0]).toBeCloseTo(0);
  expect(offsets.at(-1)).toBe(-5000);
  expect(Math.max(...speeds)).toBe(speeds[0]);
  expect(Math.min(...offsets)).toBeGreaterThan(-5025);
  expect(Math.min(...speeds)).toBeGreaterThan(-0.5);
});

test('the marker never stops near the edge of a card', () => {
  for (let gift = 0; gift < 300; gift++) {
    const { winnerIndex: winner, stopPositionOnCard: stopShare } = pickCaseSpinResult(
      [1, 0, 2],
      seedFrom(`m${gift}`),
    );
    expect(winner).not.toBe(1);
    expect(Math.abs(stopShare - 0.5)).toBeLessThanOrEqual(0.18);
  }
});

test.each([
  [900, 300],
  [200, 900],
  [1080, 1920],
  [1, 1],
])('in a frame of %i × %i there is a reel, and cards beside the winner', (width, height) => {
  const { reel, card } = getPrizeCaseSizes(width, height, true);
  expect(reel).toBeGreaterThanOrEqual(40);
  // In the 1 × 1 frame the minimum sizes win, so the card can't fit.
  if (width > 1) expect(card * 2.5).toBeLessThan(width);
});
