import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { ageOf, feed } from './feed.ts';

const look = (log: ReturnType<typeof feed>): string[] =>
  log.shown().map(({ who, count, isOpen }) => `${who} ${count}${isOpen ? ' …' : ''}`);

const lou = gift({ sender: 'lou' });

test.each<[string, GiftEvent[], string[], number?]>([
  ['a streak is one entry that counts', [...streak(10).slice(0, 4), lou], ['lou 1', 'kayla 4 …']],
  ['its closing event settles it where it is', [...streak(3), lou], ['lou 1', 'kayla 3']],
  [
    'a streak that never closed keeps its count',
    [...streak(50).slice(0, -1), ...streak(2)],
    ['kayla 2', 'kayla 50'],
  ],
  [
    'streaks with names of their own are told apart',
    [...streak(2, { groupId: 'a' }).slice(0, -1), ...streak(3, { groupId: 'b' })],
    ['kayla 3', 'kayla 2 …'],
  ],
  ['cheap gifts show once their streak is worth enough', streak(12), ['kayla 12'], 10],
  ['a cheap gift alone never does', [lou], [], 10],
  [
    'one that was pushed off the end comes again on top',
    [...streak(5).slice(0, 3), lou, lou, lou, ...streak(5).slice(3)],
    ['kayla 5', 'lou 1', 'lou 1'],
  ],
  ['a test of several gifts is no streak', [gift({ giftType: 1, count: 5, test: true })], ['kayla 5']],
])('%s', (_, gifts, expected, min = 0) => {
  const log = feed({ rows: 3, min });
  for (const event of gifts) log.gift(event);
  expect(look(log)).toEqual(expected);
});

test('likes of one viewer add up until a pause of six seconds, and from nobody they count nothing', () => {
  const log = feed({ rows: 5, min: 0 });
  log.add({ kind: 'follow', who: 'sample', count: 1, isSample: true });
  expect(log.like('', 15, 0)).toBe(undefined);
  expect(look(log)).toEqual(['sample 1']);
  for (const now of [0, 2000, 8000, 14_001]) log.like('mia', 10, now);
  expect(look(log)).toEqual(['mia 10', 'mia 30']);
});

test('the two newest entries never fade', () => {
  expect([0, 1, 2, 3, 4].map((place) => ageOf(place, 5).toFixed(2))).toEqual([
    '0.00',
    '0.00',
    '0.33',
    '0.67',
    '1.00',
  ]);
  expect([ageOf(0, 2), ageOf(1, 2)]).toEqual([0, 0]);
});
