import { toLocalDay } from '../../../../shared/days.ts';
import { useGameTitles } from '../../data/games/gameTitles.ts';
import { formatPercent, type Translator, useTranslator } from '../../i18n/index.ts';

/*
 * Numbers and dates in the format of the operating system, whatever the language of the launcher is.
 * Streamers compare them with those in other programs.
 */

/** Formats a share from 0 to 1 as a percentage, e.g. "50%" in English and "50 %" in German. */
export const formatShare = (t: Translator, share: number) => formatPercent(100 * share, t.locale);

/**
 * `Date.parse` reads a day such as "2026-03-30" as midnight in UTC. So it must also be formatted in UTC: in
 * New York, it would still be March 29.
 */
const DAY_FORMAT = new Intl.DateTimeFormat(undefined, { month: 'short', day: 'numeric', timeZone: 'UTC' });

/** Formats a day such as "2026-03-30". */
export const analyticsDayLabel = (isoDay: string) => DAY_FORMAT.format(Date.parse(isoDay));
export const formatDayOfTimestamp = (time: number) => analyticsDayLabel(toLocalDay(time));

export const formatTimeOfDay = (time: number) =>
  new Date(time).toLocaleTimeString(undefined, { hour: 'numeric', minute: '2-digit' });
/** Returns the format for the start of a stream. Creating it is slow, so use one for a whole list. */
export const createStreamStartFormat = () =>
  new Intl.DateTimeFormat(undefined, { month: 'short', day: 'numeric', hour: 'numeric', minute: '2-digit' });

export function timeAgo(t: Translator, time: number | null, now = Date.now()): string {
  if (time === null) return t('analytics.time.never');
  const minutes = Math.floor(Math.max(0, now - time) / 60_000);
  if (minutes < 1) return t('analytics.time.justNow');
  if (minutes < 60) return t('analytics.time.minutes', { n: minutes });
  const hours = Math.floor(minutes / 60);
  return hours < 24
    ? t('analytics.time.hours', { n: hours })
    : t('analytics.time.days', { n: Math.floor(hours / 24) });
}

export function streamDuration(t: Translator, minutes: number | null): string {
  if (minutes === null) return '—';
  return minutes < 60
    ? t('analytics.overview.duration.minutes', { m: minutes })
    : t('analytics.overview.duration.hours', { h: Math.floor(minutes / 60), m: minutes % 60 });
}

export type GetGameTitle = (gameId: string | null) => string;

/**
 * Returns a function for the title of a game. If the store no longer has the game, its id becomes the title:
 * "kite-loop" gives "Kite Loop".
 */
export function useGetGameTitle(): GetGameTitle {
  const t = useTranslator();
  const titles = useGameTitles();
  return (gameId) =>
    gameId
      ? (titles.get(gameId) ??
        gameId.replaceAll('-', ' ').replaceAll(/(^| )./g, (letter) => letter.toUpperCase()))
      : t('analytics.common.noGame');
}
