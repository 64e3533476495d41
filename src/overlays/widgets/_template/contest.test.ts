import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { bidOf, contest } from './contest.ts';

const bid = (sender: string, coins: number, test = false) => bidOf(gift({ sender, coins, test }), 1);

test.each([
  ['most coins win', [bid('mia', 5), bid('lou', 9)], { who: 'lou', score: 9, test: false }],
  ['the first of equals', [bid('mia', 4), bid('lou', 5), bid('mia', 1)], { who: 'lou', score: 5 }],
  ['a test gift takes part', [bid('mia', 5), bid('lou', 9, true)], { who: 'lou', test: true }],
  ['nobody has given anything', [], undefined],
])('%s', (_, bids, winner) => {
  const game = contest();
  for (const one of bids) game.bid(one);
  const result = game.decide();
  if (winner) expect(result).toMatchObject(winner);
  else expect(result).toBeUndefined();
  expect(game.decide()).toBeUndefined();
});

test('a gift that comes after the end opens the next round', () => {
  const game = contest();
  game.bid(bid('mia', 5));
  game.decide();
  expect(game.bid(bid('lou', 1))).toBe(false);
  const next = game.next();
  expect([game.isOpen(), game.top()]).toEqual([false, []]);
  expect(next.map(game.bid)).toEqual([true]);
  expect(game.decide()).toMatchObject({ who: 'lou', round: 2 });
});
