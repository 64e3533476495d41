/*
 * Feeds each list of gifts, in order, to a new tracker and compares the reported changes, with the
 * number on the card, to the expected texts. An empty text means that the gift changed nothing.
 */
import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import { createLatestGifterTracker, createTopGifterTracker } from './gifters.ts';

// In the tie case, mia's 5 doesn't beat the leader's 5. Her gift of 0 coins counts as 1 diamond,
// so 6 beats 5.
test.each([
  [
    'a streak changes the card only at its start',
    createLatestGifterTracker,
    streak(3),
    ['new 1', 'grown 2', 'grown 3', ''],
  ],
  [
    'streaks of the same gift add up, and another gift starts at 1',
    createLatestGifterTracker,
    [...streak(2), ...streak(2), gift({ giftId: 6 })],
    ['new 1', 'grown 2', '', 'grown 3', 'grown 4', '', 'new 1'],
  ],
  [
    'an equal total doesn’t change the top gifter',
    createTopGifterTracker,
    [gift({ coins: 5 }), gift({ sender: 'mia', coins: 5 }), gift({ sender: 'mia', coins: 0 })],
    ['new 5', '', 'new 6'],
  ],
  [
    'the top gifter’s gifts add up',
    createTopGifterTracker,
    [gift({ coins: 5 }), gift({ coins: 2 })],
    ['new 5', 'grown 7'],
  ],
])('%s', (_, createTracker, events, expected) => {
  const tracker = createTracker();
  expect(
    events.map((event) => {
      const change = tracker.addGift(event);
      return change ? `${change} ${tracker.getNumberOnCard()}` : '';
    }),
  ).toEqual(expected);
});
