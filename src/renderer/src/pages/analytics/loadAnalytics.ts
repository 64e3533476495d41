import { addDays, isDay, toLocalDay, getStartOfDay } from '../../../../shared/days.ts';
import { asRecord, asText } from '../../../../shared/fields.ts';
import { queryDatabase, type DatabaseFailure, type DatabaseQuery } from '../../data/account/queryDatabase.ts';
import { PAST_STREAMS_QUERY, type PastStream, readPastStream } from '../../data/account/pastStreams.ts';
import type { TextKey } from '../../i18n/index.ts';

export interface AnalyticsRange {
  id: 'today' | '7d' | '30d' | 'all';
  days: number;
  title: TextKey;
}

export const analyticsRanges: readonly [AnalyticsRange, AnalyticsRange, AnalyticsRange, AnalyticsRange] = [
  { id: 'today', days: 1, title: 'analytics.range.today' },
  { id: '7d', days: 7, title: 'analytics.range.7d' },
  { id: '30d', days: 30, title: 'analytics.range.30d' },
  { id: 'all', days: 365, title: 'analytics.range.all' },
];

/** What viewers have given. `coins` are diamonds, the currency in which TikTok pays streamers. */
interface EarnedAmounts {
  coins: number;
  gifts: number;
}
export interface EarningsSummary extends EarnedAmounts {
  gifters: number;
  /** When the last gift arrived, in ms. Null before the first gift. */
  lastAt: number | null;
}
export interface TopSender extends EarnedAmounts {
  /** The viewer's TikTok name. */
  sender: string;
  lastAt: number | null;
}
export interface GameEarnings extends EarnedAmounts {
  gameId: string;
}
export interface DailyEarnings extends EarnedAmounts {
  /** Such as "2026-03-30". */
  day: string;
}
export interface GameStats {
  gameId: string;
  plays: number;
  wins: number;
  bestScore: number;
}

/** The highest number of viewers within 15 minutes or two hours. */
export interface ViewerBucket {
  /** The start of these minutes or hours, in ms. */
  at: number;
  peakViewers: number;
}

/**
 * The earnings in a time range. `range` comes with the data: if a slow response arrives after the streamer
 * has chosen another range, the page still shows the right one.
 */
export interface Earnings {
  range: AnalyticsRange;
  /** The start and end of the range, in ms. `since` is null for "all time". */
  since: number | null;
  until: number;
  summary: EarningsSummary;
  /** The viewers with the most diamonds first. The database has sorted all lists, except `days`. */
  senders: readonly TopSender[];
  games: readonly GameEarnings[];
  /** The oldest day first. Includes days before `since`, for a comparison with the previous period. */
  days: readonly DailyEarnings[];
  /** The newest stream first. Includes streams before `since`. */
  streams: readonly PastStream[];
}

export interface AnalyticsOverview extends Earnings {
  stats: readonly GameStats[];
  /** The oldest first. */
  viewers: readonly ViewerBucket[];
}

export type LoadResult<Data> = { ok: true; data: Data } | DatabaseFailure;

const readNumber = (raw: unknown) => Number(raw) || 0;
const readTime = (raw: unknown) => Date.parse(asText(raw) ?? '') || null;
const readEarnedAmounts = (row: unknown): EarnedAmounts => {
  const { total_coins, gift_count } = asRecord(row);
  return { coins: readNumber(total_coins), gifts: readNumber(gift_count) };
};

const readSummary = (row: unknown): EarningsSummary => {
  const { unique_gifters, last_at } = asRecord(row);
  return { ...readEarnedAmounts(row), gifters: readNumber(unique_gifters), lastAt: readTime(last_at) };
};
const readSender = (row: unknown): TopSender => {
  const { sender, last_at } = asRecord(row);
  return { ...readEarnedAmounts(row), sender: asText(sender) ?? '', lastAt: readTime(last_at) };
};
const readGame = (row: unknown): GameEarnings => ({
  ...readEarnedAmounts(row),
  gameId: asText(asRecord(row).game_id) ?? '',
});
const readDay = (row: unknown): DailyEarnings[] => {
  const { day } = asRecord(row);
  return isDay(day) ? [{ ...readEarnedAmounts(row), day }] : [];
};
const readStats = (row: unknown): GameStats => {
  const { game_id, plays, wins, best_score } = asRecord(row);
  return {
    gameId: asText(game_id) ?? '',
    plays: readNumber(plays),
    wins: readNumber(wins),
    bestScore: readNumber(best_score),
  };
};
const readBucket = (row: unknown): ViewerBucket[] => {
  const { bucket, peak_viewers } = asRecord(row);
  const at = readTime(bucket);
  return at === null ? [] : [{ at, peakViewers: readNumber(peak_viewers) }];
};

interface RowCounts {
  senders: number;
  days: number;
  streams: number;
}

/** Returns the first day of a range that ends today. All numbers of the range cover whole days. */
export const getFirstDayOfRange = ({ days }: AnalyticsRange, now: number) =>
  addDays(toLocalDay(now), 1 - days);

const getRangeStart = (range: AnalyticsRange, now: number) =>
  range.id === 'all' ? null : getStartOfDay(getFirstDayOfRange(range, now));
const toIsoTime = (since: number | null) => (since === null ? null : new Date(since).toISOString());

/** The most rows that a database returns at once. */
const PAGE_SIZE = 1000;
/**
 * Even with two streams a day, this is enough for decades. If there seem to be more, the service repeats its
 * rows.
 */
const MAX_STREAMS = 20_000;

/** Requests `count` streams from row number `from` on, the newest first. */
const queryStreams = (from: number, count: number) =>
  queryDatabase((database) =>
    database
      .from(PAST_STREAMS_QUERY.table)
      .select(PAST_STREAMS_QUERY.columns)
      .order('started_at', { ascending: false })
      .range(from, from + count - 1)
      .retry(false),
  );

async function queryAllStreams() {
  const rows: unknown[] = [];
  for (;;) {
    const page = await queryStreams(rows.length, PAGE_SIZE);
    if (!page.ok) return page;
    rows.push(...page.rows);
    // Fewer rows than `STREAMS_LOADED` mean that this is the last page. A page may be shorter than
    // `PAGE_SIZE`, because some databases return fewer rows at once.
    if (page.rows.length < STREAMS_LOADED || rows.length >= MAX_STREAMS) return { ok: true as const, rows };
  }
}

async function queryEarnings(
  range: AnalyticsRange,
  until: number,
  rowCounts: RowCounts,
): Promise<LoadResult<Earnings>> {
  const since = getRangeStart(range, until);
  const p_since = toIsoTime(since);
  const queries: DatabaseQuery[] = [
    (database) => database.rpc('gift_earnings_summary', { p_since }),
    (database) => database.rpc('gift_top_senders', { p_since, p_limit: rowCounts.senders }),
    (database) => database.rpc('gift_earnings_by_game', { p_since }),
    (database) => database.rpc('gift_earnings_daily', { p_days: rowCounts.days }),
  ];
  const responses = await Promise.all([
    ...queries.map(queryDatabase),
    rowCounts.streams === Infinity ? queryAllStreams() : queryStreams(0, rowCounts.streams),
  ]);
  const failure = responses.find((response) => !response.ok);
  if (failure) return failure;
  const [summary = [], senders = [], games = [], days = [], streams = []] = responses.map((response) =>
    response.ok ? response.rows : [],
  );
  return {
    ok: true,
    data: {
      range,
      since,
      until,
      summary: readSummary(summary[0]),
      senders: senders.map(readSender),
      games: games.map(readGame),
      days: days.flatMap(readDay).toSorted((day1, day2) => (day1.day < day2.day ? -1 : 1)),
      streams: streams.map(readPastStream).filter((stream) => stream !== null),
    },
  };
}

export const loadEarnings = (range: AnalyticsRange) =>
  queryEarnings(range, Date.now(), { senders: 10, days: range.days, streams: 8 });

/**
 * How many streams are loaded, except for "all time". If these don't cover the previous period, the overview
 * shows no comparison with it.
 */
export const STREAMS_LOADED = 120;

export async function loadAnalyticsOverview(range: AnalyticsRange): Promise<LoadResult<AnalyticsOverview>> {
  const now = Date.now();
  const timeline = {
    p_since: toIsoTime(getRangeStart(range, now)),
    // At most two hours: for longer times, the service would return whole days in its own time zone.
    p_bucket_minutes: range.days <= 1 ? 15 : 120,
  };
  const [earnings, stats, viewers] = await Promise.all([
    queryEarnings(range, now, {
      senders: 8,
      days: Math.min(365, 2 * range.days),
      streams: range.id === 'all' ? Infinity : STREAMS_LOADED,
    }),
    queryDatabase((database) =>
      database.from('game_stats').select('game_id,plays,wins,best_score').retry(false),
    ),
    // Not for "all time": a number every two hours would be too much. The chart shows the peak of each stream
    // instead.
    range.id !== 'all' && queryDatabase((database) => database.rpc('viewer_timeline', timeline)),
  ]);
  if (!earnings.ok) return earnings;
  if (!stats.ok) return stats;
  return {
    ok: true,
    data: {
      ...earnings.data,
      stats: stats.rows.map(readStats),
      // If these couldn't be loaded, the chart shows the peak of each stream instead.
      viewers: viewers && viewers.ok ? viewers.rows.flatMap(readBucket) : [],
    },
  };
}
