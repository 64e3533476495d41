/*
 * Plays short games and compares the order of the sides, the top supporter and the state of the
 * rounds with fixed results. The last test is one long sequence: each step builds on the phase and
 * the scores that the steps before it left, so its calls can't be reordered.
 */
import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { type Contribution, createGiftSides } from './sides.ts';

const createContribution = (side: number, points: number, handle = '', test = false): Contribution => ({
  side,
  points,
  test,
  gift: gift({ sender: handle }),
  viewer: handle ? { who: handle, name: handle.toUpperCase(), avatar: '' } : undefined,
});

// The sides are numbered from 0. In the first case, side 2 has 9 points, side 1 has 5 and side 0
// has none, which gives [2, 1, 0].
test.each([
  ['the side with the highest score leads', [createContribution(1, 5), createContribution(2, 9)], [2, 1, 0]],
  [
    'of two equal scores, the side that reached it first leads',
    [createContribution(2, 7), createContribution(1, 12), createContribution(2, 5)],
    [1, 2, 0],
  ],
  ['without gifts, the sides keep their order', [], [0, 1, 2]],
])('%s', (_, contributions, expectedOrder) => {
  const sides = createGiftSides(3);
  for (const contribution of contributions) sides.addContribution(contribution);
  expect(sides.getSidesByRank()).toEqual(expectedOrder);
});

test('the top supporter has given most; of two equal viewers, the one who gave first', () => {
  const sides = createGiftSides(2);
  for (const [who, points] of [
    ['mia', 3],
    ['__proto__', 4],
    ['mia', 1],
  ] as const)
    sides.addContribution(createContribution(0, points, who));
  // These 50 points go to side 1. They must not change the top supporter of side 0, because each
  // side ranks its own viewers.
  sides.addContribution(createContribution(1, 50, 'lou'));
  expect(sides.getTopSupporter(0)).toEqual({ who: 'mia', name: 'MIA', avatar: '', points: 4 });
});

test('gifts that come while a result is shown start the next round, and each round has its own test gifts', () => {
  const sides = createGiftSides(2);
  sides.addContribution(createContribution(0, 5, 'mia', true));
  expect([sides.endRound(), sides.endRound(), sides.isTest()]).toEqual([true, false, true]);

  const lateContribution = createContribution(0, 1);
  // The result is being shown, so both calls return false: the points are kept for the next round,
  // not lost.
  expect([
    sides.addContribution(lateContribution),
    sides.addContribution(createContribution(1, 2, 'lou')),
  ]).toEqual([false, false]);
  expect([sides.getScores(), sides.getWaitingScores()]).toEqual([
    [5, 0],
    [1, 2],
  ]);
  // The waiting points, 1 and 2, become the scores of the new round, which is therefore live
  // without another gift.
  expect(sides.startNextRound()).toBe(true);
  expect([sides.phase(), sides.isTest(), sides.getScores(), sides.getFirstGift()]).toEqual([
    'live',
    false,
    [1, 2],
    lateContribution.gift,
  ]);

  sides.endRound();
  sides.addContribution(createContribution(0, 1, 'mia', true));
  sides.startNextRound();
  expect([sides.getEndedRoundCount(), sides.isTest()]).toEqual([2, true]);
  sides.endRound();
  // No gift came after this end, so the new round starts with zero scores and stays idle until one
  // does.
  expect([sides.startNextRound(), sides.phase(), sides.getScores()]).toEqual([false, 'idle', [0, 0]]);
});
