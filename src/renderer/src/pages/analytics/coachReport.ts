import { asRecord, isRecord, asNumber, asRecords, asText } from '../../../../shared/fields.ts';
import { callWebServiceAsStreamer } from '../../data/account/callWebServiceAsStreamer.ts';
import { localeInfo, type TextKey, type Translator } from '../../i18n/index.ts';

/** What happened in the game during a minute with many gifts. */
const MOMENT_NOTES = ['win', 'level', 'wipe', 'full_reset', 'rescue'] as const;
type MomentNote = (typeof MOMENT_NOTES)[number];

const HEADLINE_FIELDS = ['coins', 'peakViewers', 'avgViewers', 'gifters', 'newGifters', 'chatMsgs'] as const;
export type HeadlineField = (typeof HEADLINE_FIELDS)[number];

/** An hour of the week in UTC. `weekday` 0 is Sunday. */
export interface UtcWeekdayAndHour {
  weekday: number;
  hour: number;
}

/** A value of the stream divided by the streamer's average: 2 means twice as much as usual. */
type RatioToAverage = number;

/** The minute in which most viewers left the stream. */
interface BiggestViewerLoss {
  minute: number;
  /** The change of the number of viewers within five minutes, such as -37. */
  viewersDelta5m: number;
}

/** `score` compares the earnings in this hour with the average. */
type GoodStreamHour = UtcWeekdayAndHour & { score: RatioToAverage };

/** `lift` compares the earnings with this game with the average. */
interface GoodGame {
  gameId: string;
  lift: RatioToAverage;
}

/**
 * The web service's report on a stream: its numbers, and advice on when and what to play next. The fields
 * have the names of the service's response.
 */
export interface CoachReport {
  stream: { game: string; minutes: number; startedAt: number | null };
  headline: Readonly<Record<HeadlineField, number>>;
  /** The advice for the next stream. `vars` are the numbers in its text. */
  tip: { kind: string; vars: Readonly<Record<string, unknown>> };
  /** The minutes in which viewers gave most. `note` says what happened in the game. */
  moments: readonly { minute: number; coins: number; note: MomentNote | null }[];
  drop: BiggestViewerLoss | null;
  /** Null if there are no earlier streams to compare with. */
  vsUsual: { coinsPerHour: RatioToAverage | null; avgViewers: RatioToAverage | null } | null;
  slots: readonly GoodStreamHour[];
  games: readonly GoodGame[];
}

const readRatio = (raw: unknown) => (typeof raw === 'number' && Number.isFinite(raw) ? raw : null);
const readUtcWeekdayAndHour = ({ weekday, hour }: Record<string, unknown>): UtcWeekdayAndHour => ({
  weekday: asNumber(weekday),
  hour: asNumber(hour),
});

/** Returns "missing" if there is nothing to report on yet, and null if the response is invalid. */
export function readCoachReport(response: unknown): CoachReport | 'missing' | null {
  const {
    ok,
    allowed: hasReport,
    stream,
    headline,
    tip,
    moments,
    drop: viewerLoss,
    vsUsual: comparisonWithUsual,
    slots: goodHours,
    games,
  } = asRecord(response);
  if (ok !== true || typeof hasReport !== 'boolean') return null;
  if (!hasReport || !isRecord(stream)) return 'missing';
  const headlineFigures = asRecord(headline);
  const startedAt = Date.parse(asText(stream.startedAt) ?? '');
  return {
    stream: {
      game: asText(stream.game) ?? '',
      minutes: asNumber(stream.minutes),
      startedAt: Number.isNaN(startedAt) ? null : startedAt,
    },
    headline: Object.fromEntries(
      HEADLINE_FIELDS.map((name) => [name, asNumber(headlineFigures[name])]),
    ) as Record<HeadlineField, number>,
    tip: { kind: asText(asRecord(tip).kind) ?? '', vars: asRecord(asRecord(tip).vars) },
    moments: asRecords(moments).map(({ minute, coins, note }) => ({
      minute: asNumber(minute),
      coins: asNumber(coins),
      note: MOMENT_NOTES.find((knownNote) => knownNote === note) ?? null,
    })),
    drop: isRecord(viewerLoss)
      ? { minute: asNumber(viewerLoss.minute), viewersDelta5m: asNumber(viewerLoss.viewersDelta5m) }
      : null,
    vsUsual: isRecord(comparisonWithUsual)
      ? {
          coinsPerHour: readRatio(comparisonWithUsual.coinsPerHour),
          avgViewers: readRatio(comparisonWithUsual.avgViewers),
        }
      : null,
    slots: asRecords(goodHours).map((hour) => ({
      ...readUtcWeekdayAndHour(hour),
      score: asNumber(hour.score),
    })),
    games: asRecords(games).map(({ gameId, lift }) => ({
      gameId: asText(gameId) ?? '',
      lift: asNumber(lift),
    })),
  };
}

export type CoachReportResult = { status: 'ok'; report: CoachReport } | { status: 'missing' | 'error' };

export async function fetchCoachReport(streamId = 'last'): Promise<CoachReportResult> {
  const response = await callWebServiceAsStreamer(
    `/api/coach/report?stream=${encodeURIComponent(streamId)}`,
  ).catch(() => null);
  if (response?.status === 404) return { status: 'missing' };
  const report = response?.ok ? readCoachReport(response.body) : null;
  if (report === null) return { status: 'error' };
  return report === 'missing' ? { status: 'missing' } : { status: 'ok', report };
}

const getIntlLocale = (t: Translator) => localeInfo(t.locale).intl;

/** Formats a number in the launcher's language, like the texts around it. */
export const formatCoachNumber = (t: Translator, value: unknown, decimals = 0) =>
  asNumber(value).toLocaleString(getIntlLocale(t), {
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals,
  });

/**
 * Formats the hour in the streamer's time zone. The difference to UTC changes with daylight saving time, so
 * the hour's next occurrence is used.
 */
export function formatUtcHourInLocalTime(
  t: Translator,
  { weekday: utcWeekday, hour: utcHour }: UtcWeekdayAndHour,
  now = Date.now(),
) {
  const today = new Date(now);
  const daysAhead = (utcWeekday - today.getUTCDay() + 7) % 7;
  const nextOccurrence = new Date(
    Date.UTC(today.getUTCFullYear(), today.getUTCMonth(), today.getUTCDate() + daysAhead, utcHour),
  );
  // Some time zones differ from UTC by half hours: 21:00 UTC is 2:30 in India. Show the minutes only there.
  const minute = nextOccurrence.getMinutes() === 0 ? undefined : '2-digit';
  return {
    day: nextOccurrence.toLocaleDateString(getIntlLocale(t), { weekday: 'long' }),
    hour: nextOccurrence.toLocaleTimeString(getIntlLocale(t), { hour: 'numeric', minute }),
  };
}

export const formatStreamStart = (t: Translator, startedAt: number) =>
  new Date(startedAt).toLocaleString(getIntlLocale(t), {
    weekday: 'short',
    hour: 'numeric',
    minute: '2-digit',
  });

const TIP_TEXTS = new Map<string, readonly [TextKey, readonly string[]]>([
  ['goal-too-far', ['coach.tips.goalTooFar', ['goal', 'best']]],
  ['late-start-fade', ['coach.tips.lateStartFade', ['minute']]],
  ['quiet-opening', ['coach.tips.quietOpening', ['minute']]],
  ['thank-new-gifters', ['coach.tips.thankNewGifters', ['count']]],
]);

/** Returns null for a new kind of tip, for which this launcher has no text. */
export function coachTipText(t: Translator, { kind, vars }: CoachReport['tip']): string | null {
  if (kind === 'best-hour')
    return t('coach.tips.bestHour', formatUtcHourInLocalTime(t, readUtcWeekdayAndHour(vars)));
  const [key, variableNames] = TIP_TEXTS.get(kind) ?? [];
  if (!key || !variableNames) return null;
  return t(key, Object.fromEntries(variableNames.map((name) => [name, formatCoachNumber(t, vars[name])])));
}

/** Describes a ratio to the average: 0.5 is "50% less". */
export function formatComparedToAverage(t: Translator, ratioToAverage: number | null): string | null {
  if (ratioToAverage === null) return null;
  const pct = Math.round(100 * (ratioToAverage - 1));
  if (pct === 0) return t('coach.usual.same');
  return pct > 0 ? t('coach.usual.more', { pct }) : t('coach.usual.less', { pct: -pct });
}
