// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest';
import { toLocalDay } from '../../../../shared/days.ts';
import { createTranslator, loadAllTexts } from '../../i18n/index.ts';
import { analyticsDayLabel } from './formats.ts';

/**
 * Runs the loading code and the metrics built on it against a simulated database, to check that
 * totals, charts and earnings agree. `database` answers queries from `streams`, and the tests
 * compute their expected values from the same list. The clock stands still at `NOW`. Local days
 * depend on the time zone, so a case must set `TZ` before it loads or groups anything.
 */
const HOUR = 3_600_000;
const NOW = Date.parse('2026-03-30T10:20:00Z');

/**
 * Two streams a day for two years. `worth` is both the diamonds from the stream's only gift and the number of
 * its viewers.
 */
const streams = Array.from({ length: 1_400 }, (_, index) => ({
  at: NOW - HOUR - index * 12 * HOUR,
  worth: 1 + ((index * 7) % 997),
}));
type TestStreams = typeof streams;
const sumDiamonds = (testStreams: TestStreams) => testStreams.reduce((sum, { worth }) => sum + worth, 0);
const getPeakViewers = (testStreams: TestStreams) => Math.max(...testStreams.map(({ worth }) => worth));
/** Groups the streams by the computer's local day, the newest first. */
function groupByDay(): [string, TestStreams][] {
  // A `Map` keeps the order of insertion and `streams` runs from new to old, so no sorting is
  // needed.
  const days = new Map<string, TestStreams>();
  for (const stream of streams) {
    const day = toLocalDay(stream.at);
    days.set(day, [...(days.get(day) ?? []), stream]);
  }
  return [...days];
}

interface QueryOptions {
  p_since?: string | null;
  p_days?: number;
  p_bucket_minutes?: number;
}
/**
 * A `p_since` of null, which is sent for "all time", selects every stream. A stream that starts
 * exactly at `p_since` counts.
 */
const selectStreams = ({ p_since }: QueryOptions) =>
  streams.filter(({ at }) => typeof p_since !== 'string' || at >= Date.parse(p_since));

/**
 * A simulated database. Like the real one, it has its own time zone and returns at most 1,000 rows at once.
 */
const database = {
  /** Whether it always returns its first rows, whichever rows were requested. */
  isRepeating: false,
  rpc(name: string, options: QueryOptions) {
    // Only `viewer_timeline` sends an interval. The 0 for the others never becomes a divisor,
    // because the entries below are functions and just the requested one runs.
    const bucketMs = (options.p_bucket_minutes ?? 0) * 60_000;
    const rowsByFunction: Record<string, () => unknown[]> = {
      gift_earnings_summary: () => [
        { total_coins: sumDiamonds(selectStreams(options)), gift_count: selectStreams(options).length },
      ],
      gift_earnings_daily: () =>
        groupByDay()
          .slice(0, options.p_days)
          .map(([day, dayStreams]) => ({
            day,
            total_coins: sumDiamonds(dayStreams),
            gift_count: dayStreams.length,
          })),
      // Rounds down in UTC: 09:20 becomes 09:15 with 15 minutes, and 08:00 with 120. The rows are
      // reversed because the loader keeps their order and needs the oldest first.
      viewer_timeline: () =>
        selectStreams(options)
          .toReversed()
          .map(({ at, worth }) => ({
            bucket: new Date(at - (at % bucketMs)).toISOString(),
            peak_viewers: worth,
          })),
    };
    return { data: rowsByFunction[name]?.() ?? [] };
  },
  from(table: string) {
    const rows = table === 'stream_sessions' ? streams : [];
    let selectedRows = rows;
    const query = {
      select: () => query,
      order: () => query,
      // `to` is inclusive, so 0 to 119 gives 120 rows. Rows 1,000 to 1,999 give the remaining 400.
      range(from: number, to: number) {
        const firstRow = database.isRepeating ? 0 : from;
        selectedRows = rows.slice(firstRow, Math.min(to + 1, firstRow + 1_000));
        return query;
      },
      retry: () => ({
        data: selectedRows.map(({ at, worth }) => ({
          id: String(at),
          started_at: new Date(at).toISOString(),
          total_coins: worth,
          gift_count: 1,
          peak_viewers: worth,
        })),
      }),
    };
    return query;
  },
};
// Vitest moves this call above the imports. The factory may therefore use `database` only inside
// the inner function, which runs when a query is made.
vi.mock('../../data/account/queryDatabase.ts', () => ({
  queryDatabase: async (query: (of: typeof database) => { data: unknown[] }) => ({
    ok: true,
    rows: query(database).data,
  }),
}));
const { analyticsRanges, loadAnalyticsOverview, loadEarnings } = await import('./loadAnalytics.ts');
const { getMetricChart, overviewHighlights, getOverviewMetrics } = await import('./overviewMetrics.ts');

beforeAll(async () => {
  await loadAllTexts('en');
  // Fakes nothing but `Date`, so promises and real timers still work while the tests await the
  // loader.
  vi.useFakeTimers({ toFake: ['Date'], now: NOW });
  return () => vi.useRealTimers();
});

const [today, week, month, all] = analyticsRanges;
const load = async (range: typeof today) => {
  const result = await loadAnalyticsOverview(range);
  if (!result.ok) throw new Error('Not loaded');
  return result.data;
};

test.each(
  ['Europe/Berlin', 'America/Sao_Paulo', 'Asia/Kolkata', 'Pacific/Auckland'].flatMap((zone) =>
    [today, week, month].map((range) => [zone, range.id, range] as const),
  ),
)('in %s, the numbers, charts and earnings for "%s" cover the same days', async (zone, _id, range) => {
  vi.stubEnv('TZ', zone);
  const t = createTranslator('en');
  const overview = await load(range);
  const [diamonds, , viewers, streamCount] = getOverviewMetrics(t, overview);
  // Streams are 12 hours apart, so every local day has at least one and the first 7 groups are
  // exactly 7 calendar days. The charts start with the oldest day, hence the reversal.
  const days = groupByDay().slice(0, range.days).toReversed();
  const inRange = days.flatMap(([, dayStreams]) => dayStreams);
  const expected = days.map(([day, dayStreams]) => [analyticsDayLabel(day), sumDiamonds(dayStreams)]);
  const getChart = (metric: 'diamonds' | 'viewers') =>
    getMetricChart(t, overview, metric).points.map(({ label, value }) => [label, value]);
  expect(diamonds?.value).toBe(sumDiamonds(inRange));
  expect(getChart('diamonds')).toEqual(expected);
  expect([viewers?.value, streamCount?.value]).toEqual([getPeakViewers(inRange), inRange.length]);
  // Shorter ranges can have several points a day, so only their highest point is compared. The
  // month has one point for each day and is checked in full below.
  expect(Math.max(...getChart('viewers').map(([, value]) => Number(value)))).toBe(getPeakViewers(inRange));
  if (range === month) {
    expect(getChart('viewers')).toEqual(
      days.map(([day, dayStreams]) => [analyticsDayLabel(day), getPeakViewers(dayStreams)]),
    );
  }
  const earnings = await loadEarnings(range);
  expect(earnings).toMatchObject({ data: { summary: { coins: sumDiamonds(inRange) } } });
});

test('"all time" includes every stream, however many there are', async () => {
  const t = createTranslator('en');
  const overview = await load(all);
  const [, , viewers, streamCount] = getOverviewMetrics(t, overview);
  // The loader gets pages of 1,000, 400 and 0 rows, and the empty one ends the loop. `worth` runs
  // through all values from 1 to 997, so the peak is 997.
  expect([viewers?.value, streamCount?.value]).toEqual([997, 1_400]);
  expect(getMetricChart(t, overview, 'viewers').points).toHaveLength(1_400);
  expect(overviewHighlights(t, overview, String).at(-1)?.note).toContain('1,400');
});

test('stops loading if the service returns the same rows again and again', async () => {
  database.isRepeating = true;
  // Each page repeats the same 1,000 rows, so the limit ends the loop after 20 pages.
  expect((await load(all)).streams).toHaveLength(20_000);
  database.isRepeating = false;
});
