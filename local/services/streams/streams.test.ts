/*
 * Checks how live minutes are counted when launcher and relay see the same stream in turn. Each
 * test gets its own in-memory store and a clock that moves only by hand. Reports and gifts go in
 * through `watch` and `ingest`; sessions, minutes and days are then read back.
 */
import { expect, test } from 'vitest';
import type { Store } from '../store.ts';
import { createStreams, type StreamReport } from './streams.ts';

const MINUTE = 60_000;

function open() {
  const maps = new Map<string, Map<string, unknown>>();
  const store: Store = {
    map: <T>(name: string) => {
      const map = maps.get(name) ?? new Map<string, unknown>();
      maps.set(name, map);
      return map as Map<string, T>;
    },
    save: () => {},
    close: () => {},
  };
  const clock = { at: Date.parse('2026-03-02T22:30:00Z') };
  const streams = createStreams(store, () => clock.at);
  const heard = (sessionId: string | null): StreamReport => ({
    sessionId,
    handle: 'mia',
    gameId: null,
    viewers: 9,
  });
  /** Every minute, and once more at the end, as launcher and relay do. */
  const watch = (by: 'launcher' | 'relay', sessionId: string | null, minutes: number) => {
    // Reports once more than it moves the clock: 10 minutes from 22:30 touch the 11 minutes 22:30
    // to 22:40. The next `watch` can therefore begin in a minute that is already counted.
    for (let left = minutes; left >= 0; left--) {
      streams.report('a', by, heard(sessionId));
      if (left > 0) clock.at += MINUTE;
    }
    streams.endStream('a', by);
  };
  return { streams, clock, heard, watch };
}

test('a stream is one, whoever sees it, and every live minute counts once, on its local day', () => {
  const { streams, clock, heard, watch } = open();
  watch('relay', null, 10);
  const gift = { msgId: '1', sender: 'leon', count: 2, coins: 5, at: clock.at };
  streams.ingest('a', { ...heard(null), sessionId: 'evening', gifts: [gift] });
  watch('launcher', 'evening', 20);
  watch('relay', null, 9);
  expect(streams.listSessions('a')).toMatchObject([{ id: 'evening', total_coins: 10, peak_viewers: 9 }]);
  // 11 minutes from the relay, 20 new ones from the launcher and 9 from the relay again: 22:40 and
  // 23:00 are reported twice but count once.
  expect([...streams.countMinutesByDay('a', 'UTC')]).toEqual([['2026-03-02', 40]]);
  // Berlin is one hour ahead here, so its midnight falls at 23:00 UTC.
  expect([...streams.countMinutesByDay('a', 'Europe/Berlin')]).toEqual([
    ['2026-03-02', 30],
    ['2026-03-03', 10],
  ]);
  // Only the day with 30 minutes reaches the 20 that qualify.
  expect(streams.listLiveDays('a', 'Europe/Berlin')).toEqual(['2026-03-02']);
  expect(streams.listLiveStreams()).toEqual([]);
});

test('what nobody saw live doesn’t count: a break, or gifts that were sent on the next day', () => {
  const { streams, clock, heard, watch } = open();
  watch('launcher', 'evening', 4);
  const gift = { msgId: '1', sender: 'leon', count: 1, coins: 1, at: clock.at };
  clock.at += 30 * MINUTE;
  watch('launcher', 'evening', 4);
  clock.at += 1_440 * MINUTE;
  streams.ingest('a', { ...heard(null), sessionId: 'evening', gifts: [gift] });
  // Two stretches of 5 minutes. The late gift carries the time 22:34, which is already counted.
  expect([...streams.countMinutesByDay('a', 'UTC').values()]).toEqual([10]);
});
