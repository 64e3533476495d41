import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { whenComboEnds } from './whenComboEnds.ts';

test.each<[string, GiftEvent[], number[]]>([
  ['a streak, when it closes', [...streak(10)], [10]],
  ['gifts that come at once', [gift({ count: 3 }), gift()], [3, 1]],
  ['two viewers at once', [...streak(2), ...streak(5, { sender: 'mia' })], [2, 5]],
  ['several test gifts, which nothing closes', [gift({ test: true, giftType: 1, count: 5 })], [5]],
])('hands over %s', (_, events, counts) => {
  const seen: number[] = [];
  events.forEach(whenComboEnds((_gift, count) => seen.push(count)));
  expect(seen).toEqual(counts);
});
