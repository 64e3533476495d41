// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest';
import type { PastStream } from '../../data/account/pastStreams.ts';
import { createTranslator, loadAllTexts } from '../../i18n/index.ts';
import { addDays, toLocalDay, getStartOfDayMs } from '../../../../shared/days.ts';
import {
  type AnalyticsOverview,
  analyticsRanges,
  getFirstDayOfRange,
  RECENT_STREAM_COUNT,
} from './loadAnalytics.ts';
import {
  isEmptyOverview,
  getMetricChart,
  overviewHighlights,
  getOverviewMetrics,
  getRangeTitleInSentence,
} from './overviewMetrics.ts';

// Tests how loaded analytics become metrics, chart points and highlights, using overviews built by
// hand instead of a database. The `create` helpers supply neutral defaults, and a test overrides
// only the fields it is about. Every date is relative to `NOW`, noon on March 30 in Berlin, so the
// week runs from March 24 to 30 and includes the clock change on March 29. `TZ` has to be set
// first, since `NOW` and all local days are computed from it.
vi.stubEnv('TZ', 'Europe/Berlin');
// The expected labels and notes are English texts, so these must be loaded before any translator
// is used.
beforeAll(() => loadAllTexts('en'));

const [today, week, month, all] = analyticsRanges;
const NOW = new Date(2026, 2, 30, 12).getTime();
/**
 * Leaves ids as they are, so the highlights can be checked without a list of titles.
 */
const getGameTitle = (id: string | null) => id ?? 'No game';

/** Returns the same time of day, some days earlier. */
const subtractDays = (at: number, days: number) => {
  // Works on a copy of the time and moves it by calendar days, so 6 days before noon on March 30
  // is noon on March 24, although one of the days between has 23 hours. `setDate` drops fractions:
  // 30 - 1/12 becomes 29.
  const date = new Date(at);
  return date.setDate(date.getDate() - days);
};

/**
 * The default peak of 10 is above zero, so streams without overrides still allow a comparison of
 * viewers.
 */
const createStream = (daysAgo: number, overrides: Partial<PastStream> = {}): PastStream => ({
  id: String(daysAgo),
  startedAt: subtractDays(NOW, daysAgo),
  durationMinutes: 60,
  gameId: null,
  coins: 0,
  gifts: 0,
  peakViewers: 10,
  ...overrides,
});

/**
 * "All time" has no start, so `since` is null, as in data from the loader. The overrides are
 * applied last and win over every default.
 */
const createOverview = (range = week, overrides: Partial<AnalyticsOverview> = {}): AnalyticsOverview => ({
  range,
  since: range === all ? null : getStartOfDayMs(getFirstDayOfRange(range, NOW)),
  until: NOW,
  summary: { coins: 0, gifts: 0, gifters: 0, lastGiftAt: null },
  senders: [],
  games: [],
  days: [],
  streams: [],
  gameStats: [],
  viewerBuckets: [],
  ...overrides,
});

/** Earnings on consecutive days. The last day is today. */
const createDays = (...coins: number[]) =>
  coins.map((coinsOfDay, index) => ({
    day: addDays(toLocalDay(NOW), index + 1 - coins.length),
    coins: coinsOfDay,
    gifts: 1,
  }));
/**
 * Returns the changes in the order of the metrics, with viewers third and streams fourth. Null
 * means that there is no comparison.
 */
const getDeltas = (data: AnalyticsOverview) =>
  getOverviewMetrics(createTranslator('en'), data).map(({ delta }) => delta);

test('a period is compared with the previous one, if all of that is loaded and it has any data', () => {
  // The older seven days add up to 10 diamonds, the newer seven to 15: (15 - 10) / 10 = 0.5. The
  // streams from 9 and 10 days ago belong to the previous week, so the number of streams falls
  // from 2 to 1, or by 0.5.
  const earnedDays = createDays(1, 1, 1, 1, 1, 1, 4, 0, 0, 0, 0, 0, 0, 15);
  expect(
    getDeltas(
      createOverview(week, {
        days: earnedDays,
        streams: [createStream(1), createStream(9), createStream(10)],
      }),
    ),
  ).toEqual([0.5, 0, 0, -0.5]);
  // Yesterday has a gift but no diamonds. A change from 0 can't be expressed as a share, so the
  // first value is null.
  expect(getDeltas(createOverview(today, { days: createDays(0, 9) }))).toEqual([null, 0, null, null]);
  // "All time" has no previous period, however much data there is.
  expect(getDeltas(createOverview(all, { days: earnedDays, streams: [createStream(1)] }))).toEqual([
    null,
    null,
    null,
    null,
  ]);
  // Only the most recent streams are loaded. If there may be older ones, the previous week may be incomplete,
  // so it isn't compared.
  const manyStreams = Array.from({ length: RECENT_STREAM_COUNT }, (_, index) => createStream(index / 12));
  // The 120 streams reach back 10 days, to March 20, but the previous week starts on March 17.
  // Only viewers and streams are checked, because they depend on the list of streams.
  expect(getDeltas(createOverview(week, { streams: manyStreams })).slice(2)).toEqual([null, null]);
});

test('the chart has one point for each calendar day, even when the clocks change', () => {
  // Days without a stream must still appear, with 0. The two streams of March 29 share the day
  // with 23 hours, where steps of 24 hours could skip or repeat a date.
  const streams = [createStream(0), createStream(1), createStream(1), createStream(6)];
  const { points } = getMetricChart(createTranslator('en'), createOverview(week, { streams }), 'streams');
  expect(points.map(({ label, value }) => `${label}: ${value}`)).toEqual([
    'Mar 24: 1',
    'Mar 25: 0',
    'Mar 26: 0',
    'Mar 27: 0',
    'Mar 28: 0',
    'Mar 29: 2',
    'Mar 30: 1',
  ]);
  // The chart for "all time" begins with the oldest stream and includes today: 0 days ago gives 1
  // point and 3 days ago gives 4. For 500 days ago, the limit of 365 applies.
  const countPoints = (daysAgo: number) =>
    getMetricChart(
      createTranslator('en'),
      createOverview(all, { streams: [createStream(daysAgo)] }),
      'streams',
    ).points.length;
  expect([0, 3, 500].map(countPoints)).toEqual([1, 4, 365]);
});

test('the viewer chart has a point for each stream until there are enough samples for a line', () => {
  const t = createTranslator('en');
  // Has fewer viewers than the stream's 10, so a 9 in the chart can only come from the samples.
  const sample = { startedAt: NOW, peakViewers: 9 };
  const getChart = (count: number) =>
    getMetricChart(
      t,
      createOverview(week, { streams: [createStream(1)], viewerBuckets: Array(count).fill(sample) }),
      'viewers',
    );
  expect(getChart(1)).toMatchObject({
    points: [{ value: 10 }],
    subtitle: 'Most viewers at once, per stream',
  });
  // Two samples with the same time remain two points, as the week's chart doesn't merge them by
  // day.
  expect(getChart(2).points.map(({ value }) => value)).toEqual([9, 9]);
});

test('a stream that began yesterday adds viewers to today, but no stream', () => {
  const t = createTranslator('en');
  // Lies exactly on the start of today, which must count as today. The stream itself began at noon
  // yesterday.
  const sample = { startedAt: getStartOfDayMs(toLocalDay(NOW)), peakViewers: 120 };
  const getViewerCounts = (data: AnalyticsOverview) =>
    getMetricChart(t, data, 'viewers').points.map(({ value }) => value);
  const streams = [createStream(1, { peakViewers: 120 })];
  for (const viewerBuckets of [[sample], [sample, { ...sample, peakViewers: 80 }]]) {
    const overviewAfterMidnight = createOverview(today, { streams, viewerBuckets });
    // Viewers compare 120 today with 120 yesterday, so the change is 0. Streams go from 1 to 0, a
    // change of -1.
    expect(getOverviewMetrics(t, overviewAfterMidnight).slice(2)).toMatchObject([
      { id: 'viewers', value: 120, delta: 0 },
      { id: 'streams', value: 0, delta: -1 },
    ]);
    expect(getViewerCounts(overviewAfterMidnight)).toEqual(
      viewerBuckets.map(({ peakViewers }) => peakViewers),
    );
  }
  // The streamer has just started the next stream.
  const overviewWithNewStream = createOverview(today, {
    streams: [createStream(0, { peakViewers: 5 }), ...streams],
    viewerBuckets: [sample],
  });
  // Both the number and the chart must keep the 120 of the earlier stream, although today's own
  // stream only reached 5.
  expect([
    getOverviewMetrics(t, overviewWithNewStream)[2]?.value,
    getViewerCounts(overviewWithNewStream),
  ]).toEqual([120, [120]]);
});

test('the name of a range begins with a small letter within a sentence, and keeps its other capitals', () => {
  // A function that ignores the key and returns a fixed title, with the properties of the German
  // translator copied onto it. Lowercasing the whole title would also change "Tage".
  const german = Object.assign(() => 'Letzte 30 Tage', { ...createTranslator('de') });
  expect(getRangeTitleInSentence(german, month)).toBe('letzte 30 Tage');
  expect(getRangeTitleInSentence(createTranslator('en'), all)).toBe('all time');
});

test('highlights only show numbers that exist, and the overview is empty if there are none at all', () => {
  const t = createTranslator('en');
  expect(overviewHighlights(t, createOverview(), getGameTitle)).toEqual([]);
  expect(isEmptyOverview(createOverview())).toBe(true);
  // The stream is 30 days old and the range is only today, yet the overview counts as not empty.
  expect(isEmptyOverview(createOverview(today, { streams: [createStream(30)] }))).toBe(false);
  const fullOverview = createOverview(week, {
    summary: { coins: 200, gifts: 9, gifters: 2, lastGiftAt: NOW },
    days: createDays(50, 50, 0),
    games: [
      { gameId: 'cube-meld', coins: 60, gifts: 1 },
      { gameId: 'kite-loop', coins: 140, gifts: 1 },
    ],
    senders: [{ sender: 'leon', coins: 120, gifts: 1, lastGiftAt: NOW }],
    streams: [
      createStream(1, { coins: 100 }),
      createStream(2, { coins: 50 }),
      createStream(30, { coins: 9000 }),
    ],
  });
  // The games are deliberately not sorted: "kite-loop" must win by its 140 diamonds, which are 70%
  // of 200. Of the two days with 50, the first is shown. The stream with 9,000 diamonds is older
  // than the week, so the average is 150 / 2 = 75.
  expect(
    overviewHighlights(t, fullOverview, getGameTitle).map(({ value, note }) => `${value}, ${note}`),
  ).toEqual([
    'Mar 28, Diamonds: 50',
    'kite-loop, 70% of your diamonds',
    '@leon, Diamonds: 120',
    '75, Diamonds · across 2 streams',
  ]);
  expect(isEmptyOverview(fullOverview)).toBe(false);
});
