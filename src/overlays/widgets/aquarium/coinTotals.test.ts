/*
 * Checks how gift events become contributions, how viewers are keyed and named, and which totals
 * survive when the limit is reached. The tests rely on running totals, so the order of calls
 * within each one matters.
 */
import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import { createViewerCoinTotals } from './coinTotals.ts';

test('the coins of a viewer add up over several streaks, and test gifts are counted apart', () => {
  const coinTotals = createViewerCoinTotals(() => true);
  // The tenth coin reaches tier 1. The eleventh event adds no new gifts, so there is no
  // contribution.
  const tiers = streak(10).map((event) => coinTotals.addGift(event)?.tier);
  expect(tiers).toEqual([0, 0, 0, 0, 0, 0, 0, 0, 0, 1, undefined]);
  expect(coinTotals.addGift(gift({ coins: 5000, test: true }))).toMatchObject({ key: 'test:kayla', tier: 7 });
  // The 5000 test coins don't count here: 10 + 19 = 29 is still tier 1, and the next coin makes it
  // tier 2.
  expect(coinTotals.addGift(gift({ coins: 19 }))).toMatchObject({ key: 'kayla', tier: 1, coins: 19 });
  expect(coinTotals.addGift(gift({ coins: 1 }))).toMatchObject({ tier: 2 });
});

test.each([
  [{ sender: 'mia' }, 'mia', '@mia'],
  [{ sender: ' mia ' }, ' mia ', '@mia'],
  [{ sender: '', nickname: 'Mia B' }, 'Mia B', 'Mia B'],
  [{ sender: '', nickname: '' }, 'viewer', '@viewer'],
  [{ sender: '__proto__' }, '__proto__', '@__proto__'],
])('%j is counted as "%s" and shown as "%s"', (fields, key, name) => {
  // Without a coin value, each gift still counts as one coin, so 3 gifts give 3.
  const contribution = createViewerCoinTotals(() => true).addGift(
    gift({ coins: undefined as never, count: 3, ...fields }),
  );
  expect(contribution).toEqual({ key, name, coins: 3, tier: 0, test: false });
});

test('with too many viewers, the smaller half is forgotten, except for viewers in the tank', () => {
  const coinTotals = createViewerCoinTotals((key) => key === 'viewer1', 100);
  // Viewer 101 finds 100 totals, and the smaller half is viewers 1 to 50. Only viewer 1 of them
  // stays, being in the tank.
  for (let i = 1; i <= 101; i++) coinTotals.addCoinsAndGetCreatureTier(`viewer${i}`, 9 + i);
  // The results are tiers. Viewers 1, 51 and 101 were remembered: they now have 11, 61 and 111 coins. Viewers
  // 2 and 50 were forgotten, and start again with 1 coin.
  expect([1, 2, 50, 51, 101].map((i) => coinTotals.addCoinsAndGetCreatureTier(`viewer${i}`, 1))).toEqual([
    1, 0, 0, 2, 3,
  ]);
});
