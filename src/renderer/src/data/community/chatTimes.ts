import { localeInfo } from '../../i18n/index.ts';

type When = string | number;

const FORMATS = {
  clock: { hour: 'numeric', minute: '2-digit' },
  day: { weekday: 'long', month: 'long', day: 'numeric' },
  dayOfYear: { year: 'numeric', month: 'long', day: 'numeric' },
} as const satisfies Record<string, Intl.DateTimeFormatOptions>;

/** Making one takes longer than all that it ever formats. */
const made = new Map<string, Intl.DateTimeFormat>();

function format(when: When, locale: string, kind: keyof typeof FORMATS): string {
  const date = new Date(when);
  if (Number.isNaN(date.getTime())) return '';
  const { intl } = localeInfo(locale);
  const key = `${intl} ${kind}`;
  const formatter = made.get(key) ?? new Intl.DateTimeFormat(intl, FORMATS[kind]);
  made.set(key, formatter);
  return formatter.format(date);
}

/** Empty for what is no time. */
export const clockTime = (at: When, locale: string) => format(at, locale, 'clock');

/** The same for all times of one day on this computer. */
export function dayKey(at: When): string {
  const date = new Date(at);
  return Number.isNaN(date.getTime()) ? '' : `${date.getFullYear()}-${date.getMonth()}-${date.getDate()}`;
}

const midnight = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate()).getTime();

export function dayLabel(
  at: When,
  locale: string,
  { now, today, yesterday }: { now: number; today: string; yesterday: string },
): string {
  const [date, present] = [new Date(at), new Date(now)];
  // A day in spring has 23 hours.
  const daysAgo = Math.round((midnight(present) - midnight(date)) / 86_400_000);
  if (daysAgo === 0) return today;
  if (daysAgo === 1) return yesterday;
  return format(at, locale, date.getFullYear() === present.getFullYear() ? 'day' : 'dayOfYear');
}

/** Of a count-down, which ends with 1. */
export const secondsUntil = (time: number, now: number) => Math.max(1, Math.ceil((time - now) / 1000));

const MOST_COUNTED = 99;
/** `isCapped`: there are more than were counted. */
export const countLabel = (count: number, isCapped = false) =>
  count > MOST_COUNTED ? `${MOST_COUNTED}+` : `${count}${isCapped ? '+' : ''}`;
