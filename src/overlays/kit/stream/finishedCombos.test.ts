import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { finishedCombos } from './finishedCombos.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const unclosed = (n: number, given?: Partial<GiftEvent>) => streak(n, given).slice(0, -1);
const a = streak(3, { groupId: 'a' });
const b = streak(2, { groupId: 'b' });
const CLOSE = -1;

/** Events in their order, and the seconds that pass between them. */
test.each<[string, (GiftEvent | number | undefined)[], number[]]>([
  ['a streak, when it closes', [...streak(10)], [10]],
  ['gifts that come at once', [gift({ count: 3 }), gift()], [3, 1]],
  ['a streak that never closes, once it is quiet', [...unclosed(4), 11, gift(), 2], [1, 4]],
  ['a streak that never closes, when the next begins', [...unclosed(4), ...streak(2)], [4, 2]],
  ['two viewers at once', [...unclosed(2), ...streak(5, { sender: 'mia' }), 13], [5, 2]],
  ['a close that comes after the next streak began', [a[1], a[2], b[0], a.at(CLOSE), b.at(CLOSE)], [3, 2]],
  ['a close that comes when nobody expects it any more', [a[2], 60, a.at(CLOSE)], [3]],
  ['what a dropped connection kept back', [a[0], 60, a.at(CLOSE)], [1, 2]],
  ['the next streak of a room without names for them', [...unclosed(3), 20, ...streak(2)], [3, 2]],
  ['several test gifts, which nothing closes', [gift({ test: true, giftType: 1, count: 5 })], [5]],
])('hands over %s', (_, happens, counts) => {
  const seen: number[] = [];
  const hear = finishedCombos((_gift, count) => seen.push(count));
  for (const step of happens) {
    if (typeof step === 'number') vi.advanceTimersByTime(step * 1000);
    else hear(step);
  }
  expect(seen).toEqual(counts);
});
