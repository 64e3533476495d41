import { addDays, toLocalDay, getStartOfDayMs } from '../../../../shared/days.ts';
import { formatCompact } from '../../data/formatCompact.ts';
import type { PastStream } from '../../data/account/pastStreams.ts';
import type { IconName } from '../../icons/Icon.tsx';
import { type PluralKey, pluralText, localeInfo, type TextKey, type Translator } from '../../i18n/index.ts';
import type { Series } from './chartColours.ts';
import type { ChartPoint } from './chartLayout.ts';
import { formatWhole } from '../../data/formatWhole.ts';
import {
  analyticsDayLabel,
  formatTimeOfDay,
  formatDayOfTimestamp,
  formatShare,
  timeAgo,
  type GetGameTitle,
} from './formats.ts';
import {
  type AnalyticsOverview,
  type AnalyticsRange,
  type DailyEarnings,
  getFirstDayOfRange,
  RECENT_STREAM_COUNT,
  type ViewerBucket,
} from './loadAnalytics.ts';

export const METRICS = ['diamonds', 'gifts', 'viewers', 'streams'] as const;
export type MetricId = (typeof METRICS)[number];

export interface Metric {
  id: MetricId;
  series: Series;
  labelKey: TextKey;
  value: number;
  /** The change since the previous period: 0.5 means 50% more. Null if there is nothing to compare with. */
  delta: number | null;
  note: string | null;
}

export interface MetricChart {
  points: readonly ChartPoint[];
  subtitle: string;
  suffixKey: PluralKey;
  emptyHintKey: TextKey;
}

export const periodDelta = (current: number, previous: number): number | null =>
  previous > 0 ? (current - previous) / previous : null;

/**
 * Returns the range for use within a sentence. Only the first letter becomes small: the German "Letzte 30
 * Tage" becomes "letzte 30 Tage".
 */
export function getRangeTitleInSentence(t: Translator, { titleKey }: AnalyticsRange): string {
  const text = t(titleKey);
  return text.charAt(0).toLocaleLowerCase(localeInfo(t.locale).intl) + text.slice(1);
}

const sumEarnings = (days: readonly DailyEarnings[], field: 'coins' | 'gifts') =>
  days.reduce((sum, day) => sum + day[field], 0);
const getPeakViewers = (entries: readonly Pick<PastStream, 'peakViewers'>[]) =>
  entries.reduce((peak, { peakViewers }) => Math.max(peak, peakViewers), 0);

/**
 * Splits the days into those of the range and those of the equally long period before it. Days without gifts
 * may be missing in both.
 */
function splitDaysByPeriod({ range, until, days }: AnalyticsOverview) {
  const firstDay = getFirstDayOfRange(range, until);
  const previousFirstDay = addDays(firstDay, -range.days);
  return {
    current: days.filter(({ day }) => day >= firstDay),
    previous: days.filter(({ day }) => day >= previousFirstDay && day < firstDay),
  };
}

interface StreamPeriods {
  current: readonly PastStream[];
  /** Null if not all streams of that period have been loaded. */
  previous: readonly PastStream[] | null;
}

function splitStreamsByPeriod({ range, since, until, streams }: AnalyticsOverview): StreamPeriods {
  if (since === null) return { current: streams, previous: null };
  const previousStart = getStartOfDayMs(addDays(getFirstDayOfRange(range, until), -range.days));
  const isComplete =
    streams.length < RECENT_STREAM_COUNT || streams.some(({ startedAt }) => startedAt <= previousStart);
  return {
    current: streams.filter(({ startedAt }) => startedAt >= since),
    previous: isComplete
      ? streams.filter(({ startedAt }) => startedAt >= previousStart && startedAt < since)
      : null,
  };
}

export function getOverviewMetrics(t: Translator, overview: AnalyticsOverview): Metric[] {
  const { range, summary, viewerBuckets } = overview;
  const days = splitDaysByPeriod(overview);
  const streams = splitStreamsByPeriod(overview);
  const getEarningsChange = (field: 'coins' | 'gifts') =>
    range.id === 'all'
      ? null
      : periodDelta(sumEarnings(days.current, field), sumEarnings(days.previous, field));
  /**
   * Returns a number with its change since the previous period. `calculateForStreams` calculates the same
   * figure for the streams of that period.
   */
  const compareWithPreviousStreams = (
    value: number,
    calculateForStreams: (periodStreams: readonly PastStream[]) => number,
  ) => ({
    value,
    delta: streams.previous && periodDelta(value, calculateForStreams(streams.previous)),
  });
  const addNote = (metric: Omit<Metric, 'note'>, specialNote: string | false): Metric => ({
    ...metric,
    note:
      specialNote ||
      (metric.delta === null
        ? null
        : t('analytics.overview.stats.vsPrevious', { range: getRangeTitleInSentence(t, range) })),
  });
  return [
    addNote(
      {
        id: 'diamonds',
        series: 'diamonds',
        labelKey: 'analytics.common.diamonds',
        value: summary.coins,
        delta: getEarningsChange('coins'),
      },
      range.id === 'all' &&
        summary.lastGiftAt !== null &&
        t('analytics.common.lastGift', { ago: timeAgo(t, summary.lastGiftAt) }),
    ),
    addNote(
      {
        id: 'gifts',
        series: 'diamonds',
        labelKey: 'analytics.common.gifts',
        value: summary.gifts,
        delta: getEarningsChange('gifts'),
      },
      summary.gifters > 0 &&
        pluralText(t, 'analytics.overview.stats.fromGifters', summary.gifters, {
          count: formatWhole(summary.gifters),
        }),
    ),
    addNote(
      {
        id: 'viewers',
        series: 'viewers',
        labelKey: 'analytics.overview.stats.peakViewers',
        // Use `viewerBuckets`, too: `streams.current` doesn't contain a stream that began before the range.
        ...compareWithPreviousStreams(getPeakViewers([...streams.current, ...viewerBuckets]), getPeakViewers),
      },
      false,
    ),
    addNote(
      {
        id: 'streams',
        series: 'plays',
        labelKey: 'analytics.overview.metrics.streams',
        ...compareWithPreviousStreams(streams.current.length, ({ length }) => length),
      },
      false,
    ),
  ];
}

/**
 * Returns the points of the viewer chart. If the range is longer than a week, each point is a day with its
 * highest number. Each value covers up to two hours, so viewers shortly after midnight may count for the day
 * before.
 */
function getViewerChartPoints({ range: { days }, since, viewerBuckets }: AnalyticsOverview): ChartPoint[] {
  // The first interval may have begun before the range.
  const getStart = ({ startedAt }: ViewerBucket) => Math.max(startedAt, since ?? startedAt);
  if (days <= 7) {
    const formatLabel = days <= 1 ? formatTimeOfDay : formatDayOfTimestamp;
    return viewerBuckets.map((bucket) => ({
      label: formatLabel(getStart(bucket)),
      value: bucket.peakViewers,
    }));
  }
  const peaks = new Map<string, number>();
  for (const bucket of viewerBuckets) {
    const day = toLocalDay(getStart(bucket));
    peaks.set(day, Math.max(peaks.get(day) ?? 0, bucket.peakViewers));
  }
  return [...peaks].map(([day, value]) => ({ label: analyticsDayLabel(day), value }));
}

export function getMetricChart(t: Translator, overview: AnalyticsOverview, metric: MetricId): MetricChart {
  const { range, until, viewerBuckets } = overview;
  const values = { range: getRangeTitleInSentence(t, range) };
  const streams = splitStreamsByPeriod(overview).current.toReversed();
  if (metric === 'viewers') {
    // A line needs at least two samples. But show a single sample if more viewers were there than in any of
    // the listed streams: it then comes from a stream that began before the range and so isn't in the list.
    const usesSamples = viewerBuckets.length > 1 || getPeakViewers(viewerBuckets) > getPeakViewers(streams);
    return {
      points: usesSamples
        ? getViewerChartPoints(overview)
        : streams.map(({ startedAt, peakViewers }) => ({
            label: formatDayOfTimestamp(startedAt),
            value: peakViewers,
          })),
      subtitle: usesSamples
        ? t('analytics.overview.charts.viewersSubtitleSampled', values)
        : t('analytics.overview.charts.viewersSubtitlePerStream'),
      suffixKey: 'analytics.overview.charts.suffixViewers',
      emptyHintKey: 'analytics.overview.charts.emptyStreams',
    };
  }
  if (metric === 'streams') {
    const counts = new Map<string, number>();
    for (const { startedAt } of streams) {
      const key = toLocalDay(startedAt);
      counts.set(key, (counts.get(key) ?? 0) + 1);
    }
    const today = toLocalDay(until);
    const firstStreamDay = toLocalDay(streams[0]?.startedAt ?? until);
    const days: string[] = [];
    let day = getFirstDayOfRange(range, until);
    if (range.id === 'all' && firstStreamDay > day) day = firstStreamDay;
    for (; day <= today; day = addDays(day, 1)) days.push(day);
    return {
      points: days.map((key) => ({ label: analyticsDayLabel(key), value: counts.get(key) ?? 0 })),
      subtitle: t('analytics.overview.charts.streamsPerDay', values),
      suffixKey: 'analytics.overview.charts.suffixStreams',
      emptyHintKey: 'analytics.overview.charts.emptyStreams',
    };
  }
  const field = metric === 'gifts' ? 'gifts' : 'coins';
  return {
    points: splitDaysByPeriod(overview).current.map((day) => ({
      label: analyticsDayLabel(day.day),
      value: day[field],
    })),
    subtitle: t('analytics.overview.charts.diamondsSubtitle', values),
    suffixKey:
      metric === 'gifts'
        ? 'analytics.overview.charts.suffixGifts'
        : 'analytics.overview.charts.suffixDiamonds',
    emptyHintKey: 'analytics.overview.charts.emptyGifts',
  };
}

export interface Highlight {
  icon: IconName;
  labelKey: TextKey;
  value: string;
  note: string;
  /** Whether the value is a name, which browsers mustn't translate. */
  isName?: true;
}

export function overviewHighlights(
  t: Translator,
  overview: AnalyticsOverview,
  getGameTitle: GetGameTitle,
): Highlight[] {
  const { summary, senders } = overview;
  const formatDiamonds = (coins: string) => t('analytics.overview.highlights.diamondsValue', { coins });
  const highlights: Highlight[] = [];

  const [firstDay, ...laterDays] = splitDaysByPeriod(overview).current;
  const bestDay = laterDays.reduce((best, day) => (best && best.coins >= day.coins ? best : day), firstDay);
  if (bestDay && bestDay.coins > 0) {
    highlights.push({
      icon: 'sparkles',
      labelKey: 'analytics.overview.highlights.bestDay',
      value: analyticsDayLabel(bestDay.day),
      note: formatDiamonds(formatWhole(bestDay.coins)),
    });
  }
  const [topGame] = getGamesByEarnings(t, overview);
  if (topGame && topGame.coins > 0 && summary.coins > 0) {
    highlights.push({
      icon: 'play',
      labelKey: 'analytics.overview.highlights.topGame',
      value: getGameTitle(topGame.gameId),
      note: t('analytics.overview.highlights.topGameShare', {
        pct: Math.round((topGame.coins / summary.coins) * 100),
      }),
      isName: true,
    });
  }
  const [topSender] = senders;
  if (topSender && topSender.coins > 0) {
    highlights.push({
      icon: 'gift',
      labelKey: 'analytics.overview.highlights.topSupporter',
      value: `@${topSender.sender}`,
      note: formatDiamonds(formatWhole(topSender.coins)),
      isName: true,
    });
  }
  const streams = splitStreamsByPeriod(overview).current;
  if (streams.length > 0) {
    const coins = streams.reduce((sum, stream) => sum + stream.coins, 0);
    highlights.push({
      icon: 'signal',
      labelKey: 'analytics.overview.highlights.avgStream',
      value: formatCompact(coins / streams.length),
      note: `${t('analytics.common.diamonds')} · ${pluralText(
        t,
        'analytics.overview.stats.acrossStreams',
        streams.length,
        { count: formatWhole(streams.length) },
      )}`,
    });
  }
  return highlights;
}

/** Returns the games with the most diamonds first, each with its share of all diamonds. */
export const getGamesByEarnings = (t: Translator, { games, summary }: AnalyticsOverview) =>
  games
    .toSorted((game1, game2) => game2.coins - game1.coins)
    .map((game) => ({
      ...game,
      shareText: summary.coins > 0 ? formatShare(t, game.coins / summary.coins) : null,
    }));

/** Returns the most played games first. */
export const getGamesByPlays = ({ gameStats }: AnalyticsOverview) =>
  gameStats.filter(({ plays }) => plays > 0).toSorted((game1, game2) => game2.plays - game1.plays);

/**
 * Whether the page says that there is no data yet. A range without gifts isn't enough for that: there must be
 * no earlier streams either.
 */
export const isEmptyOverview = (overview: AnalyticsOverview) =>
  overview.summary.gifts === 0 && overview.streams.length === 0 && getGamesByPlays(overview).length === 0;
