import { isLanguageCode, LANGUAGES, type LanguageCode } from '../../../shared/languages.ts';

export type LocaleCode = LanguageCode;
export type LocaleInfo = (typeof LANGUAGES)[LocaleCode];

export const localeRegistry = LANGUAGES;
export const DEFAULT_LOCALE: LocaleCode = 'en';
export const isSupportedLocale = isLanguageCode;

export const localeInfo = (code: unknown): LocaleInfo =>
  localeRegistry[isSupportedLocale(code) ? code : DEFAULT_LOCALE];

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
