import { isLanguageCode, LANGUAGES, type LanguageCode } from '../../../shared/languages.ts';

export interface LocaleInfo {
  /** The language's own name, as menus show it. */
  label: string;
  english: string;
  flag: string;
  /** Tag for date and number formats. */
  intl: string;
}

export type LocaleCode = LanguageCode;

export const localeRegistry: Readonly<Record<LocaleCode, LocaleInfo>> = LANGUAGES;
export const DEFAULT_LOCALE: LocaleCode = 'en';
export const isSupportedLocale = isLanguageCode;

export const localeInfo = (code: unknown): LocaleInfo =>
  localeRegistry[isSupportedLocale(code) ? code : DEFAULT_LOCALE];

/** A whole percentage as all texts write it: in Turkish the sign stands before the number. */
export const formatPercent = (percent: number, locale: string): string =>
  locale === 'tr' ? `%${Math.round(percent)}` : `${Math.round(percent)}%`;

/** The day in the reader's own writing; a value that is no date comes back as it is. */
export function formatDate(value: string | number, locale: string): string | number {
  const date = new Date(value);
  if (Number.isNaN(date.getTime())) return value;
  return date.toLocaleDateString(localeInfo(locale).intl, {
    year: 'numeric',
    month: 'short',
    day: 'numeric',
  });
}

/** Day and time in the reader's own writing; "" for a value that is no date. */
export function momentTime(at: string | number, locale: string): string {
  const date = new Date(at);
  if (Number.isNaN(date.getTime())) return '';
  return date.toLocaleString(localeInfo(locale).intl, { dateStyle: 'medium', timeStyle: 'short' });
}
