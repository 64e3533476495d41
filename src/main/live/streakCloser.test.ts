import { expect, test } from 'vitest';
import { badNight, gift, streak } from '../../../tests/overlays/gifts.ts';
import { combo } from '../../overlays/kit/stream/combo.ts';
import { whenComboEnds } from '../../overlays/kit/stream/whenComboEnds.ts';
import type { GiftEvent } from '../../shared/records/live.ts';
import { createTestClock } from '../testClock.ts';
import { createStreakCloser } from './streakCloser.ts';

const a = streak(5, { groupId: 'a' });
const b = streak(3);
const c = streak(1, { groupId: 'c' });
const CLOSE = -1;

/**
 * Events with the seconds between them, and the counts that overlays get. A count in brackets closes the
 * streak.
 */
test.each<[string, (GiftEvent | number | undefined)[], string]>([
  ['a complete streak unchanged', [...streak(3, { groupId: 'c' })], '1 2 3 (3)'],
  ['a single gift unchanged', [gift({ count: 2 })], '2'],
  ['an end for a streak that has stopped growing', [a[0], a[2], 12], '1 3 (3)'],
  ['no end before 12 s have passed', [a[0], a[2], 11], '1 3'],
  ['later gifts of a closed streak as a new streak', [a[2], 20, a[4], a.at(CLOSE)], '3 (3) 2 (2)'],
  [
    'no gift twice after a day without a connection',
    [a[2], 86_400, ...c, a[4], a.at(CLOSE)],
    '3 (3) 1 (1) 2 (2)',
  ],
  ['no late closing event without new gifts', [a[2], 20, { ...a[2]!, repeatEnd: true }], '3 (3)'],
  ['the new gifts of a late closing event', [a[2], 20, a.at(CLOSE)], '3 (3) (2)'],
  ['one end for a streak that is closed twice', [a[4], a.at(CLOSE), 30, a.at(CLOSE)], '5 (5)'],
  ['an end after each pause of a streak', [a[0], 20, a[2], 20, a[4], 20], '1 (1) 2 (2) 2 (2)'],
  ['two streaks without group ids', [...b, 1, ...b], '1 2 3 (3) 1 2 3 (3)'],
  [
    'an end for a streak without a group id when the next one begins',
    [b[0], b[1], b[0], 12],
    '1 2 (2) 1 (1)',
  ],
  ['the next gifts of a streak without a group id', [b[0], b[1], 20, b[2], b.at(CLOSE)], '1 2 (2) 1 (1)'],
])('overlays get %s', (_, happens, told) => {
  const clock = createTestClock();
  const heard: string[] = [];
  const { addGift } = createStreakCloser(
    ({ count, repeatEnd }) => heard.push(repeatEnd ? `(${count})` : String(count)),
    clock,
  );
  for (const step of happens) {
    if (typeof step === 'number') clock.advance(step * 1000);
    else if (step) addGift(step);
  }
  expect(heard.join(' ')).toBe(told);
});

test('each event contains what was reported of its streak before', () => {
  const clock = createTestClock();
  const heard: unknown[] = [];
  const { addGift } = createStreakCloser((_gift, told) => heard.push(told), clock);
  addGift(a[1]!);
  clock.advance(1_000);
  addGift(a[4]!);
  clock.advance(12_000);
  expect(heard).toEqual([undefined, { count: 2, sinceMs: 1_000 }, { count: 5, sinceMs: 13_000 }]);
});

test('a closing event that was missing has the last event’s message id', () => {
  const clock = createTestClock();
  const heard: GiftEvent[] = [];
  createStreakCloser((event) => heard.push(event), clock).addGift(
    gift({ giftType: 1, count: 4, msgId: '77' }),
  );
  clock.advance(12_000);
  expect(heard[1]).toEqual({ ...heard[0], repeatEnd: true });
});

test('gifts after the end of their streak get another group id', () => {
  const clock = createTestClock();
  const names: string[] = [];
  const { addGift } = createStreakCloser(({ groupId, count }) => names.push(`${groupId}:${count}`), clock);
  for (const event of [a[0]!, a[1]!]) addGift(event);
  clock.advance(12_000);
  for (const event of a.slice(2)) addGift(event);
  expect(new Set(names).size).toBe(5);
});

test('widgets count every gift of 1000 streaks with pauses and repeated closing events', () => {
  const clock = createTestClock();
  const night = badNight(1000);
  const gifts = combo();
  const sums = { counted: 0, finished: 0 };
  const finished = whenComboEnds((_gift, count) => (sums.finished += count));
  const { addGift } = createStreakCloser((event) => {
    sums.counted += gifts.delta(event);
    finished(event);
  }, clock);
  for (const { at, gift: event } of night.events) clock.after(at, () => addGift(event));
  clock.advance(3_600_000);
  expect(sums).toEqual({ counted: night.gifts, finished: night.gifts });
});
