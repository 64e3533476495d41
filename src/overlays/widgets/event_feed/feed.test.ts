import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { getFadeShare, createFeed } from './feed.ts';

const describeEntries = (feed: ReturnType<typeof createFeed>): string[] =>
  feed.entries().map(({ who, count, isOpen }) => `${who} ${count}${isOpen ? ' …' : ''}`);

const lou = gift({ sender: 'lou' });

test.each<[string, GiftEvent[], string[], number?]>([
  ['a streak has one entry, which counts up', [...streak(10).slice(0, 4), lou], ['lou 1', 'kayla 4 …']],
  ['the closing event leaves the entry at its place', [...streak(3), lou], ['lou 1', 'kayla 3']],
  [
    'a streak without a closing event keeps its count',
    [...streak(50).slice(0, -1), ...streak(2)],
    ['kayla 2', 'kayla 50'],
  ],
  [
    'streaks with different ids have separate entries',
    [...streak(2, { groupId: 'a' }).slice(0, -1), ...streak(3, { groupId: 'b' })],
    ['kayla 3', 'kayla 2 …'],
  ],
  ['cheap gifts appear when their streak is worth enough', streak(12), ['kayla 12'], 10],
  ['a single cheap gift never appears', [lou], [], 10],
  [
    'a streak whose entry has left the list appears again at the top',
    [...streak(5).slice(0, 3), lou, lou, lou, ...streak(5).slice(3)],
    ['kayla 5', 'lou 1', 'lou 1'],
  ],
  ['a test of several gifts isn’t a streak', [gift({ giftType: 1, count: 5, test: true })], ['kayla 5']],
])('%s', (_, gifts, expected, min = 0) => {
  const feed = createFeed({ rows: 3, min });
  for (const event of gifts) feed.addGift(event);
  expect(describeEntries(feed)).toEqual(expected);
});

test('a viewer’s likes add up until a pause of six seconds, and likes without a viewer are ignored', () => {
  const feed = createFeed({ rows: 5, min: 0 });
  feed.addEntry({ kind: 'follow', who: 'sample', count: 1, isSample: true });
  expect(feed.addLikes('', 15, 0)).toBe(undefined);
  expect(describeEntries(feed)).toEqual(['sample 1']);
  for (const now of [0, 2000, 8000, 14_001]) feed.addLikes('mia', 10, now);
  expect(describeEntries(feed)).toEqual(['mia 10', 'mia 30']);
});

test('the two newest entries never fade', () => {
  expect([0, 1, 2, 3, 4].map((position) => getFadeShare(position, 5).toFixed(2))).toEqual([
    '0.00',
    '0.00',
    '0.33',
    '0.67',
    '1.00',
  ]);
  expect([getFadeShare(0, 2), getFadeShare(1, 2)]).toEqual([0, 0]);
});
