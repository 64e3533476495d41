import { isLanguageCode, LANGUAGES, type LanguageCode } from '../../../shared/languages.ts';

export interface LocaleInfo {
  /** The language's name in the language itself, as menus show it: "Deutsch". */
  label: string;
  english: string;
  flag: string;
  /** The language tag for `Intl` formatters, e.g. "de-DE". */
  intl: string;
}

export type LocaleCode = LanguageCode;

export const localeRegistry: Readonly<Record<LocaleCode, LocaleInfo>> = LANGUAGES;
export const DEFAULT_LOCALE: LocaleCode = 'en';
export const isSupportedLocale = isLanguageCode;

export const localeInfo = (code: unknown): LocaleInfo =>
  localeRegistry[isSupportedLocale(code) ? code : DEFAULT_LOCALE];

/** Rounds to a whole percentage, e.g. "40%". In Turkish the sign comes first: "%40". */
export const formatPercent = (percent: number, locale: string): string =>
  locale === 'tr' ? `%${Math.round(percent)}` : `${Math.round(percent)}%`;

/** Formats a date without the time, e.g. "Oct 17, 2026". Returns `value` itself if it isn't a date. */
export function formatDate(value: string | number, locale: string): string | number {
  const date = new Date(value);
  if (Number.isNaN(date.getTime())) return value;
  return date.toLocaleDateString(localeInfo(locale).intl, {
    year: 'numeric',
    month: 'short',
    day: 'numeric',
  });
}

/** Formats a date with the time, e.g. "Oct 17, 2026, 8:30 PM". Returns "" if `time` isn't a date. */
export function momentTime(time: string | number, locale: string): string {
  const date = new Date(time);
  if (Number.isNaN(date.getTime())) return '';
  return date.toLocaleString(localeInfo(locale).intl, { dateStyle: 'medium', timeStyle: 'short' });
}
