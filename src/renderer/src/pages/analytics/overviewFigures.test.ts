// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest';
import type { PastStream } from '../../data/account/pastStreams.ts';
import { createTranslator, loadAllTexts } from '../../i18n/index.ts';
import { addDays, localDay, startOfDay } from '../../../../shared/days.ts';
import { type AnalyticsOverview, analyticsRanges, firstDay, STREAMS_LOADED } from './loadAnalytics.ts';
import {
  isEmptyOverview,
  metricChart,
  overviewHighlights,
  overviewMetrics,
  rangePhrase,
} from './overviewFigures.ts';

// Checks the metrics, charts and highlights of the overview with data built by hand, without
// loading anything. `overview` creates an empty overview, and each test adds just the streams,
// days or viewer samples that it needs. All times derive from `NOW`, which is noon in Berlin, one
// day after the clocks went forward. The time zone must be set before `NOW` is computed, because
// `new Date` with separate numbers uses local time.
vi.stubEnv('TZ', 'Europe/Berlin');
beforeAll(() => loadAllTexts('en'));

const [today, week, month, all] = analyticsRanges;
const NOW = new Date(2026, 2, 30, 12).getTime();
/**
 * Returns ids unchanged, so the expected highlights contain "kite-loop" and not a title.
 */
const titleOf = (id: string | null) => id ?? 'No game';

/** Returns the same time of day, some days earlier. */
const daysBefore = (at: number, days: number) => {
  // `setDate` counts in local calendar days, so noon stays noon across the clock change.
  // Subtracting multiples of 24 hours would be an hour off. It returns the new time in ms.
  const date = new Date(at);
  return date.setDate(date.getDate() - days);
};

/**
 * The id comes from `daysAgo` alone, so two streams of the same day share an id unless `rest` sets
 * another.
 */
const stream = (daysAgo: number, rest: Partial<PastStream> = {}): PastStream => ({
  id: String(daysAgo),
  startedAt: daysBefore(NOW, daysAgo),
  minutes: 60,
  gameId: null,
  coins: 0,
  gifts: 0,
  peakViewers: 10,
  ...rest,
});

/**
 * For the week, `since` is the start of March 24 in Berlin. `rest` comes last, so it replaces any
 * default, including `since`.
 */
const overview = (range = week, rest: Partial<AnalyticsOverview> = {}): AnalyticsOverview => ({
  range,
  since: range === all ? null : startOfDay(firstDay(range, NOW)),
  until: NOW,
  summary: { coins: 0, gifts: 0, gifters: 0, lastAt: null },
  senders: [],
  games: [],
  days: [],
  streams: [],
  stats: [],
  viewers: [],
  ...rest,
});

/** Earnings on consecutive days. The last day is today. */
const days = (...coins: number[]) =>
  coins.map((amount, index) => ({
    day: addDays(localDay(NOW), index + 1 - coins.length),
    coins: amount,
    gifts: 1,
  }));
/**
 * The tests rely on the order of the metrics: the third is for viewers and the fourth for streams.
 */
const deltas = (data: AnalyticsOverview) =>
  overviewMetrics(createTranslator('en'), data).map(({ delta }) => delta);

test('a period is compared with the previous one, if all of that is loaded and it has any data', () => {
  // The first seven days add up to 10 diamonds and the last seven to 15, which gives 0.5. One
  // stream this week against two in the week before gives -0.5, and both peaks are 10, which gives
  // 0.
  const earned = days(1, 1, 1, 1, 1, 1, 4, 0, 0, 0, 0, 0, 0, 15);
  expect(deltas(overview(week, { days: earned, streams: [stream(1), stream(9), stream(10)] }))).toEqual([
    0.5, 0, 0, -0.5,
  ]);
  // Yesterday had 0 diamonds and there are no streams, so there is nothing to divide by and the
  // result is null, not an infinite rise.
  expect(deltas(overview(today, { days: days(0, 9) }))).toEqual([null, 0, null, null]);
  expect(deltas(overview(all, { days: earned, streams: [stream(1)] }))).toEqual([null, null, null, null]);
  // There may be older streams, which haven't been loaded.
  const many = Array.from({ length: STREAMS_LOADED }, (_, index) => stream(index / 12));
  expect(deltas(overview(week, { streams: many })).slice(2)).toEqual([null, null]);
});

test('the chart has one point for each calendar day, even when the clocks change', () => {
  const streams = [stream(0), stream(1), stream(1), stream(6)];
  const { points } = metricChart(createTranslator('en'), overview(week, { streams }), 'streams');
  expect(points.map(({ label, value }) => `${label}: ${value}`)).toEqual([
    'Mar 24: 1',
    'Mar 25: 0',
    'Mar 26: 0',
    'Mar 27: 0',
    'Mar 28: 0',
    'Mar 29: 2',
    'Mar 30: 1',
  ]);
  // Counts the points for "all time" with a single stream. The chart starts on the day of that
  // stream, so 3 days ago gives 4 points, but it stops at 365.
  const since = (ago: number) =>
    metricChart(createTranslator('en'), overview(all, { streams: [stream(ago)] }), 'streams').points.length;
  expect([0, 3, 500].map(since)).toEqual([1, 4, 365]);
});

test('the viewer chart has a point for each stream until there are enough samples for a line', () => {
  const t = createTranslator('en');
  // The sample has 9 viewers and the stream has 10, so the values show which of the two the chart
  // used.
  const sample = { at: NOW, peakViewers: 9 };
  const chart = (count: number) =>
    metricChart(t, overview(week, { streams: [stream(1)], viewers: Array(count).fill(sample) }), 'viewers');
  expect(chart(1)).toMatchObject({ points: [{ value: 10 }], subtitle: 'Most viewers at once, per stream' });
  expect(chart(2).points.map(({ value }) => value)).toEqual([9, 9]);
});

test('a stream from yesterday that continues after midnight counts for the viewers of today, not for the streams', () => {
  const t = createTranslator('en');
  const sample = { at: startOfDay(localDay(NOW)), peakViewers: 120 };
  const chart = (data: AnalyticsOverview) => metricChart(t, data, 'viewers').points.map(({ value }) => value);
  const streams = [stream(1, { peakViewers: 120 })];
  // With one sample, no stream of today could replace it, so the chart must keep it. With two, it
  // shows both.
  for (const viewers of [[sample], [sample, { ...sample, peakViewers: 80 }]]) {
    const night = overview(today, { streams, viewers });
    expect(overviewMetrics(t, night).slice(2)).toMatchObject([
      { id: 'viewers', value: 120, delta: 0 },
      { id: 'streams', value: 0, delta: -1 },
    ]);
    expect(chart(night)).toEqual(viewers.map(({ peakViewers }) => peakViewers));
  }
  // The streamer has just started the next stream.
  const next = overview(today, { streams: [stream(0, { peakViewers: 5 }), ...streams], viewers: [sample] });
  // The new stream has a peak of only 5. A chart with one point for each stream would hide the 120
  // from after midnight.
  expect([overviewMetrics(t, next)[2]?.value, chart(next)]).toEqual([120, [120]]);
});

test('the name of a range begins with a small letter within a sentence, and keeps its other capitals', () => {
  // This translator gives the same title for every key but keeps the other properties of the
  // German one. "Tage" is a noun and must keep its capital.
  const german = Object.assign(() => 'Letzte 30 Tage', { ...createTranslator('de') });
  expect(rangePhrase(german, month)).toBe('letzte 30 Tage');
  expect(rangePhrase(createTranslator('en'), all)).toBe('all time');
});

test('highlights only show numbers that exist, and the overview is empty if there are none at all', () => {
  const t = createTranslator('en');
  expect(overviewHighlights(t, overview(), titleOf)).toEqual([]);
  expect(isEmptyOverview(overview())).toBe(true);
  // A stream from before the range is enough to make the overview not empty.
  expect(isEmptyOverview(overview(today, { streams: [stream(30)] }))).toBe(false);
  const full = overview(week, {
    summary: { coins: 200, gifts: 9, gifters: 2, lastAt: NOW },
    days: days(50, 50, 0),
    games: [
      { gameId: 'cube-meld', coins: 60, gifts: 1 },
      { gameId: 'kite-loop', coins: 140, gifts: 1 },
    ],
    senders: [{ sender: 'leon', coins: 120, gifts: 1, lastAt: NOW }],
    streams: [stream(1, { coins: 100 }), stream(2, { coins: 50 }), stream(30, { coins: 9000 })],
  });
  // March 28 and 29 both have 50 diamonds, and the earlier day wins. The best game is second in
  // the list, with 140 of 200 diamonds. The average is (100 + 50) / 2 = 75, because the stream
  // from 30 days ago is outside the week.
  expect(overviewHighlights(t, full, titleOf).map(({ value, note }) => `${value}, ${note}`)).toEqual([
    'Mar 28, Diamonds: 50',
    'kite-loop, 70% of your diamonds',
    '@leon, Diamonds: 120',
    '75, Diamonds · across 2 streams',
  ]);
  expect(isEmptyOverview(full)).toBe(false);
});
