import { expect, test } from 'vitest';
import { createStreaksWithMissingEvents, gift, streak } from '../../../tests/overlays/gifts.ts';
import { combo } from '../../overlays/kit/stream/combo.ts';
import { whenComboEnds } from '../../overlays/kit/stream/whenComboEnds.ts';
import type { GiftEvent } from '../../shared/records/live.ts';
import { createTestClock } from '../testClock.ts';
import { createGiftStreakCloser } from './giftStreakCloser.ts';

const groupedStreak = streak(5, { groupId: 'a' });
const streakWithoutGroup = streak(3);
const singleStreak = streak(1, { groupId: 'c' });
const CLOSE = -1;

/**
 * Each case: events with the seconds between them, and the counts that overlays get. A count in brackets
 * closes the streak.
 */
test.each<[string, (GiftEvent | number | undefined)[], string]>([
  ['a complete streak unchanged', [...streak(3, { groupId: 'c' })], '1 2 3 (3)'],
  ['a single gift unchanged', [gift({ count: 2 })], '2'],
  ['an end for a streak that has stopped growing', [groupedStreak[0], groupedStreak[2], 12], '1 3 (3)'],
  ['no end before 12 s have passed', [groupedStreak[0], groupedStreak[2], 11], '1 3'],
  [
    'later gifts of a closed streak as a new streak',
    [groupedStreak[2], 20, groupedStreak[4], groupedStreak.at(CLOSE)],
    '3 (3) 2 (2)',
  ],
  [
    'no gift twice after a day without a connection',
    [groupedStreak[2], 86_400, ...singleStreak, groupedStreak[4], groupedStreak.at(CLOSE)],
    '3 (3) 1 (1) 2 (2)',
  ],
  [
    'no late closing event without new gifts',
    [groupedStreak[2], 20, { ...groupedStreak[2]!, repeatEnd: true }],
    '3 (3)',
  ],
  ['the new gifts of a late closing event', [groupedStreak[2], 20, groupedStreak.at(CLOSE)], '3 (3) (2)'],
  [
    'one end for a streak that is closed twice',
    [groupedStreak[4], groupedStreak.at(CLOSE), 30, groupedStreak.at(CLOSE)],
    '5 (5)',
  ],
  [
    'an end after each pause of a streak',
    [groupedStreak[0], 20, groupedStreak[2], 20, groupedStreak[4], 20],
    '1 (1) 2 (2) 2 (2)',
  ],
  ['two streaks without group ids', [...streakWithoutGroup, 1, ...streakWithoutGroup], '1 2 3 (3) 1 2 3 (3)'],
  [
    'an end for a streak without a group id when the next one begins',
    [streakWithoutGroup[0], streakWithoutGroup[1], streakWithoutGroup[0], 12],
    '1 2 (2) 1 (1)',
  ],
  [
    'the next gifts of a streak without a group id',
    [streakWithoutGroup[0], streakWithoutGroup[1], 20, streakWithoutGroup[2], streakWithoutGroup.at(CLOSE)],
    '1 2 (2) 1 (1)',
  ],
])('overlays get %s', (_, steps, expected) => {
  const clock = createTestClock();
  const received: string[] = [];
  const { addGift } = createGiftStreakCloser(
    ({ count, repeatEnd }) => received.push(repeatEnd ? `(${count})` : String(count)),
    clock,
  );
  for (const step of steps) {
    if (typeof step === 'number') clock.advance(step * 1000);
    else if (step) addGift(step);
  }
  expect(received.join(' ')).toBe(expected);
});

test('each event contains what was reported of its streak before', () => {
  const clock = createTestClock();
  const received: unknown[] = [];
  const { addGift } = createGiftStreakCloser((_gift, expected) => received.push(expected), clock);
  addGift(groupedStreak[1]!);
  clock.advance(1_000);
  addGift(groupedStreak[4]!);
  clock.advance(12_000);
  expect(received).toEqual([undefined, { count: 2, sinceMs: 1_000 }, { count: 5, sinceMs: 13_000 }]);
});

test('a closing event that was missing has the last event’s message id', () => {
  const clock = createTestClock();
  const received: GiftEvent[] = [];
  createGiftStreakCloser((event) => received.push(event), clock).addGift(
    gift({ giftType: 1, count: 4, msgId: '77' }),
  );
  clock.advance(12_000);
  expect(received[1]).toEqual({ ...received[0], repeatEnd: true });
});

test('gifts after the end of their streak get another group id', () => {
  const clock = createTestClock();
  const names: string[] = [];
  const { addGift } = createGiftStreakCloser(
    ({ groupId, count }) => names.push(`${groupId}:${count}`),
    clock,
  );
  for (const event of [groupedStreak[0]!, groupedStreak[1]!]) addGift(event);
  clock.advance(12_000);
  for (const event of groupedStreak.slice(2)) addGift(event);
  expect(new Set(names).size).toBe(5);
});

test('widgets count every gift of 1000 streaks with pauses and repeated closing events', () => {
  const clock = createTestClock();
  const badEvening = createStreaksWithMissingEvents(1000);
  const gifts = combo();
  const sums = { counted: 0, finished: 0 };
  const finished = whenComboEnds((_gift, count) => (sums.finished += count));
  const { addGift } = createGiftStreakCloser((event) => {
    sums.counted += gifts.delta(event);
    finished(event);
  }, clock);
  for (const { timeMs, gift: event } of badEvening.events) clock.after(timeMs, () => addGift(event));
  clock.advance(3_600_000);
  expect(sums).toEqual({ counted: badEvening.giftCount, finished: badEvening.giftCount });
});
