/*
 * Checks the limits on hearts and the choice of the like total with fixed numbers.
 */
import { expect, test } from 'vitest';
import { createHeartsPerSecondLimit, getHeartCount, getNewLikeTotal, getHeartLimits } from './heartLimits.ts';

// At density 3, 100 likes give 3 × 3 × 0.7 + 0.3 = 6.6, so 7; 5000 would give 10, but the cap is
// 9.
test.each([
  [1, 3, 2],
  [100, 3, 7],
  [5000, 3, 9],
  [1, 1, 1],
  [1_000_000, 5, 15],
])('an event with %i likes shows, at density %i, %i hearts', (likes, density, hearts) => {
  expect(getHeartCount(likes, density)).toBe(hearts);
});

test('in a rush of likes, many hearts appear at first, and then a limited number per second', () => {
  const limitHearts = createHeartsPerSecondLimit(getHeartLimits(3), 0);
  let heartCount = 0;
  for (let i = 0; i < 40; i++) heartCount += limitHearts(9, i * 25);
  // The first 15 plus 0.975 s × 10.5 make 25.2, so 25 whole hearts.
  expect(heartCount).toBe(25);
  expect(limitHearts(99, 60_000)).toBe(15);
});

test.each([
  ['the room’s total replaces the counted one', 100, 5, 4000, 4000],
  ['a lower room total is ignored', 100, 5, 60, 100],
  ['without a room total, the event’s likes are added', 100, 5, 0, 105],
])('%s', (_, total, likes, roomTotal, expectedTotal) => {
  expect(getNewLikeTotal(total, likes, roomTotal)).toBe(expectedTotal);
});
