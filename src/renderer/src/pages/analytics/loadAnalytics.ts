import { addDays, isDay, localDay, startOfDay } from '../../../../shared/days.ts';
import { fieldsOf, textOf } from '../../../../shared/fields.ts';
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

/** Coins are TikTok's diamonds. */
interface Earned {
  coins: number;
  gifts: number;
}
export interface EarningsSummary extends Earned {
  gifters: number;
  /** ms; null before the first gift. */
  lastAt: number | null;
}
export interface TopSender extends Earned {
  /** The viewer's TikTok name. */
  sender: string;
  lastAt: number | null;
}
export interface GameEarnings extends Earned {
  gameId: string;
}
export interface DailyEarnings extends Earned {
  /** YYYY-MM-DD */
  day: string;
}
export interface GameStats {
  gameId: string;
  plays: number;
  wins: number;
  bestScore: number;
}
export interface ViewerBucket {
  /** When it begins, in ms. */
  at: number;
  peakViewers: number;
}

/** What the audience gave, over a time that its own figures name: a slow answer never stands under another one. */
export interface Earnings {
  range: AnalyticsRange;
  /** Between these two, in ms. Null reaches back to the first gift. */
  since: number | null;
  until: number;
  summary: EarningsSummary;
  /** The best first, as all lists of the database's. */
  senders: readonly TopSender[];
  games: readonly GameEarnings[];
  /** The oldest first, also from before `since`. */
  days: readonly DailyEarnings[];
  /** The newest first, whenever they were. */
  streams: readonly PastStream[];
}

export interface AnalyticsOverview extends Earnings {
  stats: readonly GameStats[];
  /** The oldest first. */
  viewers: readonly ViewerBucket[];
}

export type Loaded<Data> = { ok: true; data: Data } | DatabaseFailure;

const parsedNumber = (raw: unknown) => Number(raw) || 0;
const timeOf = (raw: unknown) => Date.parse(textOf(raw) ?? '') || null;
const earnedOf = (row: unknown): Earned => {
  const { total_coins, gift_count } = fieldsOf(row);
  return { coins: parsedNumber(total_coins), gifts: parsedNumber(gift_count) };
};

const readSummary = (row: unknown): EarningsSummary => {
  const { unique_gifters, last_at } = fieldsOf(row);
  return { ...earnedOf(row), gifters: parsedNumber(unique_gifters), lastAt: timeOf(last_at) };
};
const readSender = (row: unknown): TopSender => {
  const { sender, last_at } = fieldsOf(row);
  return { ...earnedOf(row), sender: textOf(sender) ?? '', lastAt: timeOf(last_at) };
};
const readGame = (row: unknown): GameEarnings => ({
  ...earnedOf(row),
  gameId: textOf(fieldsOf(row).game_id) ?? '',
});
const readDay = (row: unknown): DailyEarnings[] => {
  const { day } = fieldsOf(row);
  return isDay(day) ? [{ ...earnedOf(row), day }] : [];
};
const readStats = (row: unknown): GameStats => {
  const { game_id, plays, wins, best_score } = fieldsOf(row);
  return {
    gameId: textOf(game_id) ?? '',
    plays: parsedNumber(plays),
    wins: parsedNumber(wins),
    bestScore: parsedNumber(best_score),
  };
};
const readBucket = (row: unknown): ViewerBucket[] => {
  const { bucket, peak_viewers } = fieldsOf(row);
  const at = timeOf(bucket);
  return at === null ? [] : [{ at, peakViewers: parsedNumber(peak_viewers) }];
};

interface Amounts {
  senders: number;
  days: number;
  streams: number;
}

/** The day with which a range begins, this one being its last: every figure of it counts whole days. */
export const firstDay = ({ days }: AnalyticsRange, now: number) => addDays(localDay(now), 1 - days);

const sinceOf = (range: AnalyticsRange, now: number) =>
  range.id === 'all' ? null : startOfDay(firstDay(range, now));
const asTime = (since: number | null) => (since === null ? null : new Date(since).toISOString());

/** As many rows as a database may give at once. */
const PAGE_SIZE = 1000;
/** Two a day for decades: a service that answers with more repeats itself. */
const STREAMS_MOST = 20_000;

/** The newest first, from the nth on. */
const askStreams = (from: number, count: number) =>
  queryDatabase((database) =>
    database
      .from(PAST_STREAMS_QUERY.table)
      .select(PAST_STREAMS_QUERY.columns)
      .order('started_at', { ascending: false })
      .range(from, from + count - 1)
      .retry(false),
  );

async function askAllStreams() {
  const rows: unknown[] = [];
  for (;;) {
    const page = await askStreams(rows.length, PAGE_SIZE);
    if (!page.ok) return page;
    rows.push(...page.rows);
    // Some give fewer at once, but never so few.
    if (page.rows.length < STREAMS_LOADED || rows.length >= STREAMS_MOST) return { ok: true as const, rows };
  }
}

async function load(range: AnalyticsRange, until: number, wanted: Amounts): Promise<Loaded<Earnings>> {
  const since = sinceOf(range, until);
  const p_since = asTime(since);
  const questions: DatabaseQuery[] = [
    (database) => database.rpc('gift_earnings_summary', { p_since }),
    (database) => database.rpc('gift_top_senders', { p_since, p_limit: wanted.senders }),
    (database) => database.rpc('gift_earnings_by_game', { p_since }),
    (database) => database.rpc('gift_earnings_daily', { p_days: wanted.days }),
  ];
  const answers = await Promise.all([
    ...questions.map(queryDatabase),
    wanted.streams === Infinity ? askAllStreams() : askStreams(0, wanted.streams),
  ]);
  const failure = answers.find((answer) => !answer.ok);
  if (failure) return failure;
  const [summary = [], senders = [], games = [], days = [], streams = []] = answers.map((answer) =>
    answer.ok ? answer.rows : [],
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
      days: days.flatMap(readDay).toSorted((one, other) => (one.day < other.day ? -1 : 1)),
      streams: streams.map(readPastStream).filter((stream) => stream !== null),
    },
  };
}

export const loadEarnings = (range: AnalyticsRange) =>
  load(range, Date.now(), { senders: 10, days: range.days, streams: 8 });

/** So many streams tell all about a period, or that it reaches back further. */
export const STREAMS_LOADED = 120;

export async function loadAnalyticsOverview(range: AnalyticsRange): Promise<Loaded<AnalyticsOverview>> {
  const now = Date.now();
  const timeline = {
    p_since: asTime(sinceOf(range, now)),
    // Longer ones are days of the service's own time zone.
    p_bucket_minutes: range.days <= 1 ? 15 : 120,
  };
  const [earnings, stats, viewers] = await Promise.all([
    load(range, now, {
      senders: 8,
      days: Math.min(365, 2 * range.days),
      streams: range.id === 'all' ? Infinity : STREAMS_LOADED,
    }),
    queryDatabase((database) =>
      database.from('game_stats').select('game_id,plays,wins,best_score').retry(false),
    ),
    // Of all time, each stream's own peak tells more than a point every two hours.
    range.id !== 'all' && queryDatabase((database) => database.rpc('viewer_timeline', timeline)),
  ]);
  if (!earnings.ok) return earnings;
  if (!stats.ok) return stats;
  return {
    ok: true,
    data: {
      ...earnings.data,
      stats: stats.rows.map(readStats),
      // Without them, each stream's peak tells nearly as much.
      viewers: viewers && viewers.ok ? viewers.rows.flatMap(readBucket) : [],
    },
  };
}
