import { expect, test } from 'vitest';
import { badNight, gift, streak } from '../../../tests/overlays/gifts.ts';
import { createGiftCounter } from '../../../local/games/page/giftMatching.ts';
import type { GiftEvent } from '../../shared/records/live.ts';
import { createTestClock } from '../testClock.ts';
import { createGameStreaks } from './gameStreaks.ts';

const a = streak(5, { groupId: 'a' });
const b = streak(3);
const one = streak(1);
const NEXT = 'next game';
const DAY = 'a day without a line';

/**
 * Events, and the counts that games get. A count in brackets closes the streak, and "|" is where the next
 * game opens.
 */
test.each<[string, (GiftEvent | undefined | typeof NEXT | typeof DAY)[], string]>([
  ['all gifts unchanged', [...a, a.at(-1), gift({ count: 2 })], '1 2 3 4 5 (5) (5) 2'],
  ['no closing event without new gifts', [a[0], a[4], NEXT, a.at(-1)], '1 5 |'],
  ['only the new gifts of an open streak', [a[0], a[1], NEXT, a[2], a[4], a.at(-1)], '1 2 | 1 3 (3)'],
  [
    'only the new gifts after another change of games',
    [a[0], NEXT, a[2], NEXT, a[4], a.at(-1)],
    '1 | 2 | 2 (2)',
  ],
  ['only the new gifts after a long outage', [a[1], NEXT, DAY, ...one, a[4]], '2 | 1 (1) 3'],
  ['no repeated closing event', [a.at(-1), NEXT, a.at(-1)], '(5) |'],
  ['two equal single gifts', [gift(), NEXT, gift()], '1 | 1'],
  ['only the new gifts of a streak without a group id', [b[0], b[1], NEXT, b[2], b.at(-1)], '1 2 | 1 (1)'],
  [
    'all gifts of the next streak without a group id',
    [...one, NEXT, ...one, ...b],
    '1 (1) | 1 (1) 1 2 3 (3)',
  ],
  [
    'all gifts of the next streak, even if the last one was never closed',
    [b[1], NEXT, b[1], b[2]],
    '2 | 2 3',
  ],
])('a game gets %s', (_, happens, told) => {
  const clock = createTestClock();
  const { toGameGift, handleGameChange } = createGameStreaks(clock.now);
  const heard = happens.flatMap((step) => {
    if (step === DAY) {
      clock.advance(86_400_000);
      return [];
    }
    if (step === NEXT) {
      handleGameChange();
      return '|';
    }
    const rest = step && toGameGift(step);
    return rest ? (rest.repeatEnd ? `(${rest.count})` : String(rest.count)) : [];
  });
  expect(heard.join(' ')).toBe(told);
});

test('every gift counts in exactly one game, however often the games change', () => {
  const { toGameGift, handleGameChange } = createGameStreaks(createTestClock().now);
  const night = badNight(1000);
  let count = createGiftCounter();
  let played = 0;
  for (const [index, { gift: event }] of night.events.entries()) {
    if (index % 50 === 0) {
      handleGameChange();
      count = createGiftCounter();
    }
    const rest = toGameGift(event);
    if (rest) played += count(rest);
  }
  expect(played).toBe(night.gifts);
});
