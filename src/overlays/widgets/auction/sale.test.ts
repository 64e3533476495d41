/*
 * Plays scripted bids into `auctionSale` and checks the answer to each, the ranking and the sale.
 * The table covers a single auction; the last test carries one sale through three auctions, where
 * each `clear` must come before the next bids count.
 */
import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { type SaleRules, auctionSale, bidOf } from './sale.ts';

const bid = (sender: string, coins: number, given = {}) => bidOf(gift({ sender, coins, ...given }), 1);
/**
 * With `snipe: 10` the window is 10,000 ms, so 3400 lies inside it and 30,000 outside.
 */
const LATE = 3400;
const EARLY = 30_000;

/** Each bid as who, how much, and ms before the end; then what it did */
type Step = readonly [who: string, coins: number, leftMs: number, result: string];

// In the first row mia reaches 9 by 5 + 4, but kim had 9 before her and stays ahead; lou's 5 drops
// out of the three places. `__proto__` must rank like any other name. In the second, lou's 10 only
// equals mia's, so it takes his next coin, 11 to 10, to snipe.
test.each<[string, Partial<SaleRules>, readonly Step[], readonly string[]]>([
  [
    'the first gift opens it, and of equals the first leads',
    {},
    [
      ['mia', 5, 0, 'opens'],
      ['lou', 5, EARLY, 'counts'],
      ['kim', 9, EARLY, 'counts'],
      ['mia', 4, EARLY, 'counts'],
      ['__proto__', 7, EARLY, 'counts'],
    ],
    ['kim 9', 'mia 9', '__proto__ 7'],
  ],
  [
    'only a new leader brings time back, and only at the end',
    {},
    [
      ['mia', 5, 0, 'opens'],
      ['mia', 5, LATE, 'counts'],
      ['lou', 10, LATE, 'counts'],
      ['lou', 1, LATE, 'snipes'],
      ['mia', 2, EARLY, 'counts'],
    ],
    ['mia 12', 'lou 11'],
  ],
  [
    'without overtime nothing does',
    { snipe: 0 },
    [
      ['mia', 5, 0, 'opens'],
      ['lou', 10, 1, 'counts'],
    ],
    ['lou 10', 'mia 5'],
  ],
  [
    'bids gather until one viewer has bid enough',
    { min: 500 },
    [
      ['mia', 400, 0, 'counts'],
      ['lou', 450, 0, 'counts'],
      ['mia', 100, 0, 'opens'],
    ],
    ['mia 500', 'lou 450'],
  ],
])('%s', (_, rules, steps, expected) => {
  const sale = auctionSale({ min: 1, snipe: 10, ...rules });
  for (const [who, coins, leftMs, result] of steps) expect(sale.bid(bid(who, coins), leftMs)).toBe(result);
  expect(sale.top().map(({ who, coins }) => `${who} ${coins}`)).toEqual(expected);
  expect(sale.sell()?.winner.who).toBe(expected[0]?.split(' ')[0]);
  // The first sale closed the auction, so it can't be sold twice.
  expect(sale.sell()).toBeUndefined();
});

test('what comes after the hammer bids in the next auction, a test with all that it taints', () => {
  const sale = auctionSale({ min: 10, snipe: 10 });
  expect(sale.sell()).toBeUndefined();
  sale.bid(bid('mia', 20, { msgId: 'first' }), 0);
  // A gift worth 0 coins counts as 1, hence 21 in all, and an empty nickname falls back to the
  // sender.
  sale.bid(bid('mia', 0, { nickname: '' }), EARLY);
  expect(sale.sell()).toMatchObject({
    number: 1,
    test: false,
    winner: { name: 'mia', coins: 21 },
    gift: { msgId: 'first' },
  });
  // After the sale the round is over: bids are kept until `clear` hands them back.
  expect([sale.bid(bid('lou', 4, { test: true }), 0), sale.bid(bid('kim', 12), 0)]).toEqual([
    'waits',
    'waits',
  ]);
  const next = sale.clear();
  expect(sale.top()).toEqual([]);
  // The caller has to bid them again. lou's 4 stays below 10, kim's 12 opens.
  expect(next.map((each) => sale.bid(each, 0))).toEqual(['counts', 'opens']);
  // kim's bid is no test, but lou's in the same auction marks the whole sale.
  expect(sale.sell()).toMatchObject({ number: 2, test: true, winner: { who: 'kim' } });
  sale.clear();
  sale.bid(bid('lou', 10), 0);
  expect(sale.sell()).toMatchObject({ number: 3, test: false });
});
