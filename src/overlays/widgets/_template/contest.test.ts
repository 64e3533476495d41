/*
 * Runs the contest's rules without a page or a clock: bids go in, `end` gives the winner, and
 * `startNext` hands back the bids that came too late.
 */
import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { createContestGift, createContest } from './contest.ts';

const bid = (sender: string, coins: number, isTest = false) =>
  createContestGift(gift({ sender, coins, test: isTest }), 1);

// In the tie, lou has 5 before mia's second bid lifts her from 4 to 5, so lou wins.
test.each([
  ['the most coins win', [bid('mia', 5), bid('lou', 9)], { who: 'lou', score: 9, test: false }],
  ['of two equal scores, the earlier wins', [bid('mia', 4), bid('lou', 5), bid('mia', 1)], { who: 'lou' }],
  ['a test gift takes part', [bid('mia', 5), bid('lou', 9, true)], { who: 'lou', test: true }],
  ['without a gift, nobody wins', [], undefined],
])('%s', (_, bids, winner) => {
  const contest = createContest();
  for (const each of bids) contest.add(each);
  const result = contest.end();
  if (winner) expect(result).toMatchObject(winner);
  else expect(result).toBeUndefined();
  // A second `end` finds no open round, so one round can't yield two winners.
  expect(contest.end()).toBeUndefined();
});

test('a gift that comes after the end opens the next round', () => {
  const contest = createContest();
  contest.add(bid('mia', 5));
  contest.end();
  expect(contest.add(bid('lou', 1))).toBe(false);
  const waitingBids = contest.startNext();
  // `startNext` only clears the board. The round opens with the first bid that is added, here
  // lou's.
  expect([contest.isOpen(), contest.leaders()]).toEqual([false, []]);
  // `map` also passes an index and the array, which `add` ignores. It doesn't use `this` either,
  // so it can be passed bare.
  expect(waitingBids.map(contest.add)).toEqual([true]);
  expect(contest.end()).toMatchObject({ who: 'lou', round: 2 });
});
