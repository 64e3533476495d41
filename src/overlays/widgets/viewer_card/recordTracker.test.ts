/*
 * Runs lists of gift events through the record tracker, with the event's `count` as the value, and
 * checks what each event does to the record.
 */
import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { createStreakKeyAssigner } from '../../kit/kit.ts';
import { createGiftRecordTracker } from './recordTracker.ts';

/**
 * One key assigner and one tracker serve the whole list, so each result depends on the events
 * before it. A new holder becomes text such as `beats 2`, which also checks the previous record.
 */
const getResults = (events: readonly GiftEvent[]) => {
  const getGiftOrStreakId = createStreakKeyAssigner();
  const recordTracker = createGiftRecordTracker();
  return events.map((event) => {
    const recordChange = recordTracker.updateRecord(getGiftOrStreakId(event), event.count);
    return typeof recordChange === 'object' ? `beats ${recordChange.previousRecord}` : recordChange;
  });
};

test.each([
  ['a streak raises the record that it holds', streak(3), ['beats 0', 'raised', 'raised', undefined]],
  [
    'an equal value is no new record',
    [gift({ count: 2 }), gift({ count: 2, sender: 'mia' }), gift({ count: 3, sender: 'mia' })],
    ['beats 0', undefined, 'beats 2'],
  ],
  [
    'a viewer’s next streak can beat the previous one',
    [...streak(2).slice(0, -1), ...streak(3)],
    ['beats 0', 'raised', undefined, undefined, 'beats 2', undefined],
  ],
])('%s', (_, events, expected) => {
  expect(getResults(events)).toEqual(expected);
});
