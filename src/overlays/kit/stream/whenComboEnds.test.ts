import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { whenComboEnds } from './whenComboEnds.ts';

test.each<[string, GiftEvent[], number[]]>([
  ['a streak at its closing event', [...streak(10)], [10]],
  ['gifts outside a streak', [gift({ count: 3 }), gift()], [3, 1]],
  ['two viewers', [...streak(2), ...streak(5, { sender: 'mia' })], [2, 5]],
  ['test gifts, which have no closing event', [gift({ test: true, giftType: 1, count: 5 })], [5]],
])('calls back with the count for %s', (_, events, counts) => {
  const receivedCounts: number[] = [];
  events.forEach(whenComboEnds((_gift, count) => receivedCounts.push(count)));
  expect(receivedCounts).toEqual(counts);
});
