import { expect, test } from 'vitest';
import { readPastStream } from './pastStreams.ts';

const AT = '2026-12-24T20:00:00+00:00';

test.for([
  ['2026-12-24T20:00:59+00:00', 1],
  ['2026-12-24T20:00:29+00:00', 0],
  ['2026-12-24T19:00:00+00:00', 0],
  ['', null],
  ['later', null],
] as const)('a stream that was last seen at "%s" lasted %s minutes', ([last_seen, minutes]) => {
  expect(readPastStream({ started_at: AT, last_seen, total_coins: '70' })).toMatchObject({
    durationMinutes: minutes,
    coins: 70,
  });
});

test('a row without a start time is not a stream', () => {
  expect(readPastStream(undefined)).toBeNull();
  expect(readPastStream({ started_at: 7 })).toBeNull();
});
