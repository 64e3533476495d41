import { expect, test } from 'vitest';
import { createStreaksWithMissingEvents, gift, streak } from '../../../tests/overlays/gifts.ts';
import { createAddedGiftCounter } from '../../../local/games/page/giftMatching.ts';
import type { GiftEvent } from '../../shared/records/live.ts';
import { createTestClock } from '../testClock.ts';
import { createPreviousGameGiftFilter } from './previousGameGiftFilter.ts';

const groupedStreak = streak(5, { groupId: 'a' });
const streakWithoutGroup = streak(3);
const singleStreak = streak(1);
const NEXT = 'next game';
const DAY = 'a day without a line';

/**
 * Each case: events, and the counts that games get. A count in brackets closes the streak, and "|" is where
 * the next game opens.
 */
test.each<[string, (GiftEvent | undefined | typeof NEXT | typeof DAY)[], string]>([
  [
    'all gifts unchanged',
    [...groupedStreak, groupedStreak.at(-1), gift({ count: 2 })],
    '1 2 3 4 5 (5) (5) 2',
  ],
  [
    'no closing event without new gifts',
    [groupedStreak[0], groupedStreak[4], NEXT, groupedStreak.at(-1)],
    '1 5 |',
  ],
  [
    'only the new gifts of an open streak',
    [groupedStreak[0], groupedStreak[1], NEXT, groupedStreak[2], groupedStreak[4], groupedStreak.at(-1)],
    '1 2 | 1 3 (3)',
  ],
  [
    'only the new gifts after another change of games',
    [groupedStreak[0], NEXT, groupedStreak[2], NEXT, groupedStreak[4], groupedStreak.at(-1)],
    '1 | 2 | 2 (2)',
  ],
  [
    'only the new gifts after a long outage',
    [groupedStreak[1], NEXT, DAY, ...singleStreak, groupedStreak[4]],
    '2 | 1 (1) 3',
  ],
  ['no repeated closing event', [groupedStreak.at(-1), NEXT, groupedStreak.at(-1)], '(5) |'],
  ['two equal single gifts', [gift(), NEXT, gift()], '1 | 1'],
  [
    'only the new gifts of a streak without a group id',
    [streakWithoutGroup[0], streakWithoutGroup[1], NEXT, streakWithoutGroup[2], streakWithoutGroup.at(-1)],
    '1 2 | 1 (1)',
  ],
  [
    'all gifts of the next streak without a group id',
    [...singleStreak, NEXT, ...singleStreak, ...streakWithoutGroup],
    '1 (1) | 1 (1) 1 2 3 (3)',
  ],
  [
    'all gifts of the next streak, even if the last one was never closed',
    [streakWithoutGroup[1], NEXT, streakWithoutGroup[1], streakWithoutGroup[2]],
    '2 | 2 3',
  ],
])('a game gets %s', (_, steps, expected) => {
  const clock = createTestClock();
  const { removeGiftsOfPreviousGame, handleGameChange } = createPreviousGameGiftFilter(clock.now);
  const received = steps.flatMap((step) => {
    if (step === DAY) {
      clock.advance(86_400_000);
      return [];
    }
    if (step === NEXT) {
      handleGameChange();
      return '|';
    }
    const gameGift = step && removeGiftsOfPreviousGame(step);
    return gameGift ? (gameGift.repeatEnd ? `(${gameGift.count})` : String(gameGift.count)) : [];
  });
  expect(received.join(' ')).toBe(expected);
});

test('every gift counts in exactly one game, however often the games change', () => {
  const { removeGiftsOfPreviousGame, handleGameChange } = createPreviousGameGiftFilter(createTestClock().now);
  const events = createStreaksWithMissingEvents(1000);
  let count = createAddedGiftCounter();
  let played = 0;
  for (const [index, { gift: event }] of events.events.entries()) {
    if (index % 50 === 0) {
      handleGameChange();
      count = createAddedGiftCounter();
    }
    const gameGift = removeGiftsOfPreviousGame(event);
    if (gameGift) played += count(gameGift);
  }
  expect(played).toBe(events.giftCount);
});
