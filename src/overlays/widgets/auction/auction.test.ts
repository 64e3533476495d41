/*
 * Checks the auction's rules without a page or a real countdown: the remaining time is simply
 * passed with each bid. The table plays bids into a fresh auction and compares each effect, the
 * final ranking and the winner. The second test takes one auction object through three rounds, so
 * the order of its steps matters.
 */
import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { type AuctionRules, createAuction, createBid } from './auction.ts';

const bid = (sender: string, coins: number, fields = {}) => createBid(gift({ sender, coins, ...fields }), 1);
/**
 * With the default overtime of 10 s, 3.4 s remaining is inside the window and 30 s is outside.
 */
const LATE_MS = 3400;
const EARLY_MS = 30_000;

/** A bid: the viewer, the coins, how many ms remain, and the expected effect. */
type BidStep = readonly [who: string, coins: number, leftMs: number, result: string];

// In the overtime case, lou's 10 only ties with mia's earlier 10, so mia still leads. One more
// coin makes it 11 and extends the time. Mia's 12 also changes the leader, but with 30 s left.
test.each<[string, Partial<AuctionRules>, readonly BidStep[], readonly string[]]>([
  [
    'the first gift opens the auction, and of two equal totals the earlier one leads',
    {},
    [
      ['mia', 5, 0, 'opens'],
      ['lou', 5, EARLY_MS, 'counts'],
      ['kim', 9, EARLY_MS, 'counts'],
      ['mia', 4, EARLY_MS, 'counts'],
      ['__proto__', 7, EARLY_MS, 'counts'],
    ],
    ['kim 9', 'mia 9', '__proto__ 7'],
  ],
  [
    'only a new leader in the last seconds extends the time',
    {},
    [
      ['mia', 5, 0, 'opens'],
      ['mia', 5, LATE_MS, 'counts'],
      ['lou', 10, LATE_MS, 'counts'],
      ['lou', 1, LATE_MS, 'extendsTime'],
      ['mia', 2, EARLY_MS, 'counts'],
    ],
    ['mia 12', 'lou 11'],
  ],
  [
    'without overtime, nothing extends the time',
    { snipe: 0 },
    [
      ['mia', 5, 0, 'opens'],
      ['lou', 10, 1, 'counts'],
    ],
    ['lou 10', 'mia 5'],
  ],
  [
    'the auction opens when one viewer has bid enough',
    { min: 500 },
    [
      ['mia', 400, 0, 'counts'],
      ['lou', 450, 0, 'counts'],
      ['mia', 100, 0, 'opens'],
    ],
    ['mia 500', 'lou 450'],
  ],
])('%s', (_, rules, steps, expected) => {
  const bidding = createAuction({ min: 1, snipe: 10, ...rules });
  for (const [who, coins, remainingMs, result] of steps)
    expect(bidding.bid(bid(who, coins), remainingMs)).toBe(result);
  expect(bidding.leaders().map(({ who, coins }) => `${who} ${coins}`)).toEqual(expected);
  expect(bidding.endAuction()?.winner.who).toBe(expected[0]?.split(' ')[0]);
  // The first call has closed the auction, so a second one can't sell the item again.
  expect(bidding.endAuction()).toBeUndefined();
});

test('a bid after the end counts in the next auction, which is a test if the bid was one', () => {
  const bidding = createAuction({ min: 10, snipe: 10 });
  expect(bidding.endAuction()).toBeUndefined();
  bidding.bid(bid('mia', 20, { msgId: 'first' }), 0);
  // A gift of 0 coins counts as one, which makes 20 + 1 = 21. The empty nickname falls back to the
  // sender.
  bidding.bid(bid('mia', 0, { nickname: '' }), EARLY_MS);
  expect(bidding.endAuction()).toMatchObject({
    auctionNumber: 1,
    test: false,
    winner: { name: 'mia', coins: 21 },
    firstBidGift: { msgId: 'first' },
  });
  expect([bidding.bid(bid('lou', 4, { test: true }), 0), bidding.bid(bid('kim', 12), 0)]).toEqual([
    'keptForNextAuction',
    'keptForNextAuction',
  ]);
  const waitingBids = bidding.startNext();
  expect(bidding.leaders()).toEqual([]);
  // Lou's 4 coins are below the minimum of 10, and kim's 12 reach it.
  expect(waitingBids.map((each) => bidding.bid(each, 0))).toEqual(['counts', 'opens']);
  // Lou's test bid marks the whole auction as a test, although kim's winning bid was a real one.
  expect(bidding.endAuction()).toMatchObject({ auctionNumber: 2, test: true, winner: { who: 'kim' } });
  bidding.startNext();
  bidding.bid(bid('lou', 10), 0);
  expect(bidding.endAuction()).toMatchObject({ auctionNumber: 3, test: false });
});
