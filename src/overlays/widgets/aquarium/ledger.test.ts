/*
 * Checks how gifts become coins, tiers and names, and which viewers are forgotten when there are
 * too many.
 */
import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import { ledger } from './ledger.ts';

test('coins of one viewer add up through streaks, and test gifts stand apart', () => {
  const book = ledger(() => true);
  const tiers = streak(10).map((one) => book.take(one)?.tier);
  // The last event of the streak brings nothing new, so `take` returns undefined.
  expect(tiers).toEqual([0, 0, 0, 0, 0, 0, 0, 0, 0, 1, undefined]);
  expect(book.take(gift({ coins: 5000, test: true }))).toMatchObject({ key: 'test:kayla', tier: 7 });
  // If the 5000 test coins counted here, the tier would be at least 7.
  expect(book.take(gift({ coins: 19 }))).toMatchObject({ key: 'kayla', tier: 1, coins: 19 });
  expect(book.take(gift({ coins: 1 }))).toMatchObject({ tier: 2 });
});

test.each([
  [{ sender: 'mia' }, 'mia', '@mia'],
  [{ sender: ' mia ' }, ' mia ', '@mia'],
  [{ sender: '', nickname: 'Mia B' }, 'Mia B', 'Mia B'],
  [{ sender: '', nickname: '' }, 'viewer', '@viewer'],
  [{ sender: '__proto__' }, '__proto__', '@__proto__'],
])('%j is counted as "%s" and shown as "%s"', (given, key, name) => {
  // Without a coin value, the three gifts count as one coin each. The key keeps its spaces, and
  // only the name is trimmed.
  const gain = ledger(() => true).take(gift({ coins: undefined as never, count: 3, ...given }));
  expect(gain).toEqual({ key, name, coins: 3, tier: 0, test: false });
});

test('a full ledger forgets the smaller half, but nobody in the tank', () => {
  const book = ledger((key) => key === 'viewer1', 100);
  // Viewer 101 finds 100 entries, so viewers 2 to 50 are dropped; viewer 1 is in the tank.
  for (let i = 1; i <= 101; i++) book.add(`viewer${i}`, 9 + i);
  // All had grown to the next tier.
  expect([1, 2, 50, 51, 101].map((i) => book.add(`viewer${i}`, 1))).toEqual([1, 0, 0, 2, 3]);
});
