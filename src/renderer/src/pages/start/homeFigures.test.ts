// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { readLastStream, readLivePulse } from './homeFigures.ts';

test('figures of the day are whole and never negative; an answer without a day is none', () => {
  const today = { streamers: 5.9, gifters: -3, hoursWatched: '12' };
  const read = { windowHours: 24, streamers: 5, gifters: 0, hoursWatched: 0 };
  expect(readLivePulse({ windowHours: 0, today })).toEqual(read);
  for (const broken of [null, {}, { today: [] }]) expect(readLivePulse(broken)).toBeNull();
});

const AT = '2026-12-24T20:00:00+00:00';

test.for([
  ['2026-12-24T20:00:59+00:00', 1],
  ['2026-12-24T20:00:29+00:00', 0],
  ['2026-12-24T19:00:00+00:00', 0],
  ['', 0],
  ['later', 0],
] as const)('a stream last seen at "%s" took %i minutes', ([last_seen, minutes]) => {
  expect(readLastStream({ started_at: AT, last_seen, total_coins: '70' })).toMatchObject({
    minutes,
    coins: 70,
  });
});

test('before the first stream there is nothing to tell', () => {
  expect(readLastStream(undefined)).toBeNull();
  expect(readLastStream({ started_at: 7 })).toBeNull();
});
