import { addDays, isCalendarDay, toLocalDay, getStartOfDayMs } from '../../../../shared/days.ts';
import { asRecord, asText } from '../../../../shared/fields.ts';
import { queryDatabase, type DatabaseFailure, type DatabaseQuery } from '../../data/account/queryDatabase.ts';
import { PAST_STREAMS_QUERY, type PastStream, readPastStream } from '../../data/account/pastStreams.ts';
import type { TextKey } from '../../i18n/index.ts';

export interface AnalyticsRange {
  id: 'today' | '7d' | '30d' | 'all';
  days: number;
  titleKey: TextKey;
}

export const analyticsRanges: readonly [AnalyticsRange, AnalyticsRange, AnalyticsRange, AnalyticsRange] = [
  { id: 'today', days: 1, titleKey: 'analytics.range.today' },
  { id: '7d', days: 7, titleKey: 'analytics.range.7d' },
  { id: '30d', days: 30, titleKey: 'analytics.range.30d' },
  { id: 'all', days: 365, titleKey: 'analytics.range.all' },
];

/** What viewers have given. `coins` are diamonds, the currency in which TikTok pays streamers. */
interface EarnedAmounts {
  coins: number;
  gifts: number;
}
export interface EarningsSummary extends EarnedAmounts {
  gifters: number;
  /** When the last gift arrived, in ms. Null before the first gift. */
  lastGiftAt: number | null;
}
export interface TopSender extends EarnedAmounts {
  /** The viewer's TikTok name. */
  sender: string;
  lastGiftAt: number | null;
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

/** The highest number of viewers in an interval of 15 minutes or two hours. */
export interface ViewerBucket {
  /** The start of this interval, in ms. */
  startedAt: number;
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
  gameStats: readonly GameStats[];
  /** The oldest first. */
  viewerBuckets: readonly ViewerBucket[];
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
  return { ...readEarnedAmounts(row), gifters: readNumber(unique_gifters), lastGiftAt: readTime(last_at) };
};
const readSender = (row: unknown): TopSender => {
  const { sender, last_at } = asRecord(row);
  return { ...readEarnedAmounts(row), sender: asText(sender) ?? '', lastGiftAt: readTime(last_at) };
};
const readGame = (row: unknown): GameEarnings => ({
  ...readEarnedAmounts(row),
  gameId: asText(asRecord(row).game_id) ?? '',
});
const readDay = (row: unknown): DailyEarnings[] => {
  const { day } = asRecord(row);
  return isCalendarDay(day) ? [{ ...readEarnedAmounts(row), day }] : [];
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
  return at === null ? [] : [{ startedAt: at, peakViewers: readNumber(peak_viewers) }];
};

interface RowLimits {
  maxSenders: number;
  maxDays: number;
  maxStreams: number;
}

/** Returns the first day of a range that ends today. All numbers of the range cover whole days. */
export const getFirstDayOfRange = ({ days }: AnalyticsRange, now: number) =>
  addDays(toLocalDay(now), 1 - days);

const getRangeStart = (range: AnalyticsRange, now: number) =>
  range.id === 'all' ? null : getStartOfDayMs(getFirstDayOfRange(range, now));
const toIsoTime = (time: number | null) => (time === null ? null : new Date(time).toISOString());

/** The most rows that a database returns at once. */
const PAGE_SIZE = 1000;
/**
 * The most streams that are loaded, to prevent an endless loop if the service returns the same rows again and
 * again. Even with two streams a day, this is enough for decades.
 */
const MAX_STREAMS_OF_ALL_TIME = 20_000;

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
    // Fewer rows than `RECENT_STREAM_COUNT` mean that this is the last page. A page may be shorter than
    // `PAGE_SIZE`, because some databases return fewer rows at once.
    if (page.rows.length < RECENT_STREAM_COUNT || rows.length >= MAX_STREAMS_OF_ALL_TIME)
      return { ok: true as const, rows };
  }
}

async function queryEarnings(
  range: AnalyticsRange,
  until: number,
  rowLimits: RowLimits,
): Promise<LoadResult<Earnings>> {
  const since = getRangeStart(range, until);
  const p_since = toIsoTime(since);
  const queries: DatabaseQuery[] = [
    (database) => database.rpc('gift_earnings_summary', { p_since }),
    (database) => database.rpc('gift_top_senders', { p_since, p_limit: rowLimits.maxSenders }),
    (database) => database.rpc('gift_earnings_by_game', { p_since }),
    (database) => database.rpc('gift_earnings_daily', { p_days: rowLimits.maxDays }),
  ];
  const responses = await Promise.all([
    ...queries.map(queryDatabase),
    rowLimits.maxStreams === Infinity ? queryAllStreams() : queryStreams(0, rowLimits.maxStreams),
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
  queryEarnings(range, Date.now(), { maxSenders: 10, maxDays: range.days, maxStreams: 8 });

/**
 * How many streams are loaded, except for "all time". If these don't cover the previous period, the overview
 * shows no comparison with it.
 */
export const RECENT_STREAM_COUNT = 120;

export async function loadAnalyticsOverview(range: AnalyticsRange): Promise<LoadResult<AnalyticsOverview>> {
  const now = Date.now();
  const timelineParameters = {
    p_since: toIsoTime(getRangeStart(range, now)),
    // The length of each interval. It is at most two hours: for longer ones, the service would return whole
    // days in its own time zone.
    p_bucket_minutes: range.days <= 1 ? 15 : 120,
  };
  const [earnings, gameStats, viewerBuckets] = await Promise.all([
    queryEarnings(range, now, {
      maxSenders: 8,
      maxDays: Math.min(365, 2 * range.days),
      maxStreams: range.id === 'all' ? Infinity : RECENT_STREAM_COUNT,
    }),
    queryDatabase((database) =>
      database.from('game_stats').select('game_id,plays,wins,best_score').retry(false),
    ),
    // Not for "all time": a number every two hours would be too much. The chart shows the peak of each stream
    // instead.
    range.id !== 'all' && queryDatabase((database) => database.rpc('viewer_timeline', timelineParameters)),
  ]);
  if (!earnings.ok) return earnings;
  if (!gameStats.ok) return gameStats;
  return {
    ok: true,
    data: {
      ...earnings.data,
      gameStats: gameStats.rows.map(readStats),
      // If these couldn't be loaded, the chart shows the peak of each stream instead.
      viewerBuckets: viewerBuckets && viewerBuckets.ok ? viewerBuckets.rows.flatMap(readBucket) : [],
    },
  };
}
