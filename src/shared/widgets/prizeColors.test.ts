/*
 * Checks that prize colors differ around the ring and that weights map to rarity levels.
 */
import { expect, test } from 'vitest';
import { assignPrizeColors, getRarityLevels } from './prizeColors.ts';

test('no two neighbors on the ring share a color', () => {
  for (let n = 2; n <= 16; n++) {
    const colors = assignPrizeColors(Array.from({ length: n }, () => ''));
    expect(colors.filter((color, i) => color === colors[(i + 1) % n])).toEqual([]);
  }
  // The third prize would start at '#2fbf71', which its neighbor has chosen, so it moves on to
  // '#1cb0f6'.
  expect(assignPrizeColors(['', '#2fbf71', '', ''])).toEqual(['#e8453c', '#2fbf71', '#1cb0f6', '#8b5cf6']);
});

// Levels are rounded: 7 of 10 gives 0.51, so 1; 8 of 10 gives 0.32, so 0.
test.each([
  [
    [10, 5, 2.5, 1, 0.5, 0],
    [0, 1, 2, 3, 4, 5],
  ],
  [
    [10, 10, 7],
    [0, 0, 1],
  ],
  [
    [10, 8],
    [0, 0],
  ],
  [
    [0, 0],
    [0, 0],
  ],
])('prizes with the weights %j have the rarities %j', (weights, steps) => {
  expect(getRarityLevels(weights)).toEqual(steps);
});
