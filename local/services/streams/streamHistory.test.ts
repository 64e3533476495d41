/*
 * Checks how the stream history joins reports from two sources and counts live minutes. The helper
 * builds a history on an in-memory store and a clock that moves only when a test or
 * `reportMinutes` advances it, so the expected minutes can be worked out exactly.
 */
import { expect, test } from 'vitest';
import type { JsonFileStore } from '../store.ts';
import { createStreamHistory, type StreamReport } from './streamHistory.ts';

const MINUTE = 60_000;

function createTestStreams() {
  const maps = new Map<string, Map<string, unknown>>();
  const store: JsonFileStore = {
    getMap: <T>(name: string) => {
      // The same name must give the same map again, as in a real store.
      const map = maps.get(name) ?? new Map<string, unknown>();
      maps.set(name, map);
      return map as Map<string, T>;
    },
    save: () => {},
    close: () => {},
  };
  // 22:30 UTC is 23:30 in Berlin in early March, so midnight there falls 30 minutes into the first
  // test.
  const clock = { at: Date.parse('2026-03-02T22:30:00Z') };
  const streams = createStreamHistory(store, () => clock.at);
  const createReport = (sessionId: string | null): StreamReport => ({
    sessionId,
    handle: 'mia',
    gameId: null,
    viewers: 9,
  });
  /** Reports a stream every minute and at its end, as the launcher and the relay do. */
  const reportMinutes = (source: 'launcher' | 'relay', sessionId: string | null, minutes: number) => {
    // Reports once more than it advances the clock: 4 minutes give 5 reports, at minutes 0 to 4.
    for (let remainingMinutes = minutes; remainingMinutes >= 0; remainingMinutes--) {
      streams.reportStream('a', source, createReport(sessionId));
      if (remainingMinutes > 0) clock.at += MINUTE;
    }
    streams.endStream('a', source);
  };
  return { streams, clock, createReport, reportMinutes };
}

test('reports of the relay and of the launcher belong to the same stream, and each live minute counts once on its local day', () => {
  const { streams, clock, createReport, reportMinutes } = createTestStreams();
  reportMinutes('relay', null, 10);
  const gift = { msgId: '1', sender: 'leon', count: 2, coins: 5, at: clock.at };
  // The relay's stream has a random id until now. This batch names the session, so the row moves
  // to the id "evening" and keeps its 11 minutes.
  streams.addGifts('a', { ...createReport(null), sessionId: 'evening', gifts: [gift] });
  reportMinutes('launcher', 'evening', 20);
  reportMinutes('relay', null, 9);
  expect(streams.listStreamRows('a')).toMatchObject([{ id: 'evening', total_coins: 10, peak_viewers: 9 }]);
  // The three runs cover 22:30 to 22:40, 22:40 to 23:00 and 23:00 to 23:09. The shared minutes
  // count once, which leaves 40.
  expect([...streams.countMinutesByDay('a', 'UTC')]).toEqual([['2026-03-02', 40]]);
  expect([...streams.countMinutesByDay('a', 'Europe/Berlin')]).toEqual([
    ['2026-03-02', 30],
    ['2026-03-03', 10],
  ]);
  // The second day has 10 minutes and misses the 20 that a live day needs.
  expect(streams.listLiveDays('a', 'Europe/Berlin')).toEqual(['2026-03-02']);
  expect(streams.listLiveStreams()).toEqual([]);
});

test('minutes without a report don’t count, even if gifts of that stream arrive the next day', () => {
  const { streams, clock, createReport, reportMinutes } = createTestStreams();
  reportMinutes('launcher', 'evening', 4);
  const gift = { msgId: '1', sender: 'leon', count: 1, coins: 1, at: clock.at };
  // Longer than the timeout of 150 seconds, so the gap is filled with null and not with viewers.
  clock.at += 30 * MINUTE;
  reportMinutes('launcher', 'evening', 4);
  clock.at += 1_440 * MINUTE;
  streams.addGifts('a', { ...createReport(null), sessionId: 'evening', gifts: [gift] });
  // Two runs of 5 minutes each. The gift is recorded at its own time, in a minute that already
  // counts; at the current time it would add another day.
  expect([...streams.countMinutesByDay('a', 'UTC').values()]).toEqual([10]);
});
