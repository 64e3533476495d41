// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest';
import { localDay } from '../../../../shared/days.ts';
import { createTranslator, loadAllTexts } from '../../i18n/index.ts';
import { analyticsDayLabel } from './formats.ts';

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
type Some = typeof streams;
const sumOf = (some: Some) => some.reduce((sum, { worth }) => sum + worth, 0);
const peakOf = (some: Some) => Math.max(...some.map(({ worth }) => worth));
/** Groups the streams by the computer's local day, the newest first. */
function byDay(): [string, Some][] {
  const days = new Map<string, Some>();
  for (const stream of streams) {
    const day = localDay(stream.at);
    days.set(day, [...(days.get(day) ?? []), stream]);
  }
  return [...days];
}

interface Asked {
  p_since?: string | null;
  p_days?: number;
  p_bucket_minutes?: number;
}
const askedFor = ({ p_since }: Asked) =>
  streams.filter(({ at }) => typeof p_since !== 'string' || at >= Date.parse(p_since));

/**
 * A simulated database. Like the real one, it has its own time zone and returns at most 1,000 rows at once.
 */
const database = {
  /** Whether it always returns its first rows, whichever rows were requested. */
  isRepeating: false,
  rpc(name: string, asked: Asked) {
    const width = (asked.p_bucket_minutes ?? 0) * 60_000;
    const answers: Record<string, () => unknown[]> = {
      gift_earnings_summary: () => [
        { total_coins: sumOf(askedFor(asked)), gift_count: askedFor(asked).length },
      ],
      gift_earnings_daily: () =>
        byDay()
          .slice(0, asked.p_days)
          .map(([day, own]) => ({ day, total_coins: sumOf(own), gift_count: own.length })),
      viewer_timeline: () =>
        askedFor(asked)
          .toReversed()
          .map(({ at, worth }) => ({
            bucket: new Date(at - (at % width)).toISOString(),
            peak_viewers: worth,
          })),
    };
    return { data: answers[name]?.() ?? [] };
  },
  from(table: string) {
    const rows = table === 'stream_sessions' ? streams : [];
    let part = rows;
    const question = {
      select: () => question,
      order: () => question,
      range(from: number, to: number) {
        const first = database.isRepeating ? 0 : from;
        part = rows.slice(first, Math.min(to + 1, first + 1_000));
        return question;
      },
      retry: () => ({
        data: part.map(({ at, worth }) => ({
          id: String(at),
          started_at: new Date(at).toISOString(),
          total_coins: worth,
          gift_count: 1,
          peak_viewers: worth,
        })),
      }),
    };
    return question;
  },
};
vi.mock('../../data/account/queryDatabase.ts', () => ({
  queryDatabase: async (question: (of: typeof database) => { data: unknown[] }) => ({
    ok: true,
    rows: question(database).data,
  }),
}));
const { analyticsRanges, loadAnalyticsOverview, loadEarnings } = await import('./loadAnalytics.ts');
const { metricChart, overviewHighlights, overviewMetrics } = await import('./overviewFigures.ts');

beforeAll(async () => {
  await loadAllTexts('en');
  vi.useFakeTimers({ toFake: ['Date'], now: NOW });
  return () => vi.useRealTimers();
});

const [today, week, month, all] = analyticsRanges;
const load = async (range: typeof today) => {
  const loaded = await loadAnalyticsOverview(range);
  if (!loaded.ok) throw new Error('Not loaded');
  return loaded.data;
};

test.each(
  ['Europe/Berlin', 'America/Sao_Paulo', 'Asia/Kolkata', 'Pacific/Auckland'].flatMap((zone) =>
    [today, week, month].map((range) => [zone, range.id, range] as const),
  ),
)('in %s, the numbers, charts and earnings for "%s" cover the same days', async (zone, _id, range) => {
  vi.stubEnv('TZ', zone);
  const t = createTranslator('en');
  const overview = await load(range);
  const [diamonds, , viewers, streamed] = overviewMetrics(t, overview);
  const days = byDay().slice(0, range.days).toReversed();
  const inRange = days.flatMap(([, own]) => own);
  const expected = days.map(([day, own]) => [analyticsDayLabel(day), sumOf(own)]);
  const chart = (metric: 'diamonds' | 'viewers') =>
    metricChart(t, overview, metric).points.map(({ label, value }) => [label, value]);
  expect(diamonds?.value).toBe(sumOf(inRange));
  expect(chart('diamonds')).toEqual(expected);
  expect([viewers?.value, streamed?.value]).toEqual([peakOf(inRange), inRange.length]);
  expect(Math.max(...chart('viewers').map(([, value]) => Number(value)))).toBe(peakOf(inRange));
  if (range === month) {
    expect(chart('viewers')).toEqual(days.map(([day, own]) => [analyticsDayLabel(day), peakOf(own)]));
  }
  const earnings = await loadEarnings(range);
  expect(earnings).toMatchObject({ data: { summary: { coins: sumOf(inRange) } } });
});

test('"all time" includes every stream, however many there are', async () => {
  const t = createTranslator('en');
  const overview = await load(all);
  const [, , viewers, streamed] = overviewMetrics(t, overview);
  expect([viewers?.value, streamed?.value]).toEqual([997, 1_400]);
  expect(metricChart(t, overview, 'viewers').points).toHaveLength(1_400);
  expect(overviewHighlights(t, overview, String).at(-1)?.note).toContain('1,400');
});

test('stops loading if the service returns the same rows again and again', async () => {
  database.isRepeating = true;
  expect((await load(all)).streams).toHaveLength(20_000);
  database.isRepeating = false;
});
