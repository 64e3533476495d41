import { expect, test } from 'vitest';
import { heartBucket, heartsFor, likeTotal, limitsOf } from './ration.ts';

test.each([
  [1, 3, 2],
  [100, 3, 7],
  [5000, 3, 9],
  [1, 1, 1],
  [1_000_000, 5, 15],
])('%i likes at density %i give %i hearts', (likes, density, hearts) => {
  expect(heartsFor(likes, density)).toBe(hearts);
});

test('a storm gets what the bucket holds, then what flows in', () => {
  const take = heartBucket(limitsOf(3), 0);
  let first = 0;
  for (let i = 0; i < 40; i++) first += take(9, i * 25);
  expect(first).toBe(25);
  expect(take(99, 60_000)).toBe(15);
});

test.each([
  ['the room’s own total', 100, 5, 4000, 4000],
  ['a total that lags behind', 100, 5, 60, 100],
  ['no total', 100, 5, 0, 105],
])('%s', (_, total, likes, room, shown) => {
  expect(likeTotal(total, likes, room)).toBe(shown);
});
