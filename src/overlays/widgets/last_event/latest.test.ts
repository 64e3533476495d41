/*
 * Checks which gifts take the card, raise its figure or leave it alone, with a new card for each
 * case, because every result depends on the gifts before it.
 */
import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import { latestGifter, topGifter } from './latest.ts';

// `streak(2)` gives 1, 2 and then nothing. A second one goes on with 3 and 4, but gift 6 has
// another key and starts at 1.
test.each([
  ['a streak takes the card once', latestGifter, streak(3), ['new 1', 'grown 2', 'grown 3', '']],
  [
    'streaks of one gift add up, and another gift starts anew',
    latestGifter,
    [...streak(2), ...streak(2), gift({ giftId: 6 })],
    ['new 1', 'grown 2', '', 'grown 3', 'grown 4', '', 'new 1'],
  ],
  [
    'a tie leaves the crown where it is',
    topGifter,
    [gift({ coins: 5 }), gift({ sender: 'mia', coins: 5 }), gift({ sender: 'mia', coins: 0 })],
    ['new 5', '', 'new 6'],
  ],
  ['the leader goes on', topGifter, [gift({ coins: 5 }), gift({ coins: 2 })], ['new 5', 'grown 7']],
])('%s', (_, make, events, expected) => {
  const card = make();
  expect(
    events.map((event) => {
      const change = card.take(event);
      return change ? `${change} ${card.figure()}` : '';
    }),
  ).toEqual(expected);
});
