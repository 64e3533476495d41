/*
 * Feeds gift events through the run tracker into a fresh record and compares the outcome of each
 * event, with the gift's count as the figure.
 */
import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { createGiftRunTracker } from '../../kit/kit.ts';
import { records } from './records.ts';

const tell = (events: readonly GiftEvent[]) => {
  const runOf = createGiftRunTracker();
  const record = records();
  return events.map((event) => {
    const outcome = record.take(runOf(event), event.count);
    return typeof outcome === 'object' ? `beats ${outcome.beaten}` : outcome;
  });
};

// In the last case, the second streak's count of 2 only ties. Its 3 then gives `beats 2` and not
// `raised`, because another run holds the record.
test.each([
  ['a streak raises its own record', streak(3), ['beats 0', 'raised', 'raised', undefined]],
  [
    'a tie leaves the holder in place',
    [gift({ count: 2 }), gift({ count: 2, sender: 'mia' }), gift({ count: 3, sender: 'mia' })],
    ['beats 0', undefined, 'beats 2'],
  ],
  [
    'a viewer’s next streak is another run',
    [...streak(2).slice(0, -1), ...streak(3)],
    ['beats 0', 'raised', undefined, undefined, 'beats 2', undefined],
  ],
])('%s', (_, events, expected) => {
  expect(tell(events)).toEqual(expected);
});
