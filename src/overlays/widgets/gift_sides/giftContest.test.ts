/*
 * Checks the ranking, the top supporter and the change of rounds through the contest's own
 * methods. Each test creates a new contest, so no scores pass from one test to another. The order
 * of the contributions is part of each case: it decides between equal scores and which round a
 * gift counts in.
 */
import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { type Contribution, createGiftContest } from './giftContest.ts';

/**
 * With an empty handle there is no viewer, so the points count for the side but nobody is ranked.
 */
const createContribution = (side: number, points: number, handle = '', test = false): Contribution => ({
  side,
  points,
  test,
  gift: gift({ sender: handle }),
  viewer: handle ? { who: handle, name: handle.toUpperCase(), avatar: '' } : undefined,
});

// In the second case, side 1 reaches 12 with the second contribution and side 2 reaches 7 + 5 = 12
// with the third, so side 1 leads although side 2 got points first.
test.each([
  ['the side with the highest score leads', [createContribution(1, 5), createContribution(2, 9)], [2, 1, 0]],
  [
    'of two equal scores, the side that reached it first leads',
    [createContribution(2, 7), createContribution(1, 12), createContribution(2, 5)],
    [1, 2, 0],
  ],
  ['without gifts, the sides keep their order', [], [0, 1, 2]],
])('%s', (_, contributions, expectedOrder) => {
  const contest = createGiftContest(3);
  for (const contribution of contributions) contest.addContribution(contribution);
  expect(contest.getSidesByRank()).toEqual(expectedOrder);
});

test('the top supporter has given most; of two equal viewers, the one who gave first', () => {
  const contest = createGiftContest(2);
  // Both viewers end with 4 points, and mia leads because she gave first, although she reached 4
  // last. The handle `__proto__` would not work as an ordinary key of a plain object.
  for (const [who, points] of [
    ['mia', 3],
    ['__proto__', 4],
    ['mia', 1],
  ] as const)
    contest.addContribution(createContribution(0, points, who));
  contest.addContribution(createContribution(1, 50, 'lou'));
  expect(contest.getTopSupporter(0)).toEqual({ who: 'mia', name: 'MIA', avatar: '', points: 4 });
});

test('gifts that come while a result is shown start the next round, and each round has its own test gifts', () => {
  const contest = createGiftContest(2);
  contest.addContribution(createContribution(0, 5, 'mia', true));
  expect([contest.endRound(), contest.endRound(), contest.hasTestGift()]).toEqual([true, false, true]);

  const lateContribution = createContribution(0, 1);
  expect([
    contest.addContribution(lateContribution),
    contest.addContribution(createContribution(1, 2, 'lou')),
  ]).toEqual([false, false]);
  expect([contest.getScores(), contest.getNextRoundScores()]).toEqual([
    [5, 0],
    [1, 2],
  ]);
  expect(contest.startNextRound()).toBe(true);
  expect([
    contest.getPhase(),
    contest.hasTestGift(),
    contest.getScores(),
    contest.getFirstGiftOfRound(),
  ]).toEqual(['live', false, [1, 2], lateContribution.gift]);

  // The test gift arrives after the end, so it marks the third round, not the second.
  contest.endRound();
  contest.addContribution(createContribution(0, 1, 'mia', true));
  contest.startNextRound();
  expect([contest.getEndedRoundCount(), contest.hasTestGift()]).toEqual([2, true]);
  contest.endRound();
  expect([contest.startNextRound(), contest.getPhase(), contest.getScores()]).toEqual([
    false,
    'idle',
    [0, 0],
  ]);
});
