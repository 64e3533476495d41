import { localeInfo } from '../../i18n/index.ts';

/** A time in ms or as ISO text. */
type TimeValue = string | number;

const FORMATS = {
  clock: { hour: 'numeric', minute: '2-digit' },
  day: { weekday: 'long', month: 'long', day: 'numeric' },
  dayWithYear: { year: 'numeric', month: 'long', day: 'numeric' },
} as const satisfies Record<string, Intl.DateTimeFormatOptions>;

/** Creating a formatter is slow, so keep one for each format and language. */
const formatters = new Map<string, Intl.DateTimeFormat>();

function formatTime(time: TimeValue, locale: string, kind: keyof typeof FORMATS): string {
  const date = new Date(time);
  if (Number.isNaN(date.getTime())) return '';
  const { intl } = localeInfo(locale);
  const key = `${intl} ${kind}`;
  const formatter = formatters.get(key) ?? new Intl.DateTimeFormat(intl, FORMATS[kind]);
  formatters.set(key, formatter);
  return formatter.format(date);
}

/** The time of day, e.g. "3:45 PM". "" if `time` isn't a time. */
export const clockTime = (time: TimeValue, locale: string) => formatTime(time, locale, 'clock');

/** A text that is the same for all times of one day, in this computer's time zone. */
export function dayKey(time: TimeValue): string {
  const date = new Date(time);
  return Number.isNaN(date.getTime()) ? '' : `${date.getFullYear()}-${date.getMonth()}-${date.getDate()}`;
}

const getMidnight = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate()).getTime();

/** The heading for a day's messages: "Today", "Yesterday" or the date. */
export function dayLabel(
  time: TimeValue,
  locale: string,
  {
    now: currentTime,
    today: todayText,
    yesterday: yesterdayText,
  }: { now: number; today: string; yesterday: string },
): string {
  const [date, currentDate] = [new Date(time), new Date(currentTime)];
  // Round, because a day has 23 or 25 hours when the clocks change.
  const daysAgo = Math.round((getMidnight(currentDate) - getMidnight(date)) / 86_400_000);
  if (daysAgo === 0) return todayText;
  if (daysAgo === 1) return yesterdayText;
  return formatTime(time, locale, date.getFullYear() === currentDate.getFullYear() ? 'day' : 'dayWithYear');
}

/** How many seconds a countdown shows. Never 0: the last number is 1. */
export const secondsUntil = (time: number, currentTime: number) =>
  Math.max(1, Math.ceil((time - currentTime) / 1000));

const MAX_COUNT = 99;
/**
 * A number for a badge. Numbers above 99 become "99+". `isCapped` adds a "+" because there are more than
 * `count`.
 */
export const countLabel = (count: number, isCapped = false) =>
  count > MAX_COUNT ? `${MAX_COUNT}+` : `${count}${isCapped ? '+' : ''}`;
