interface Language {
  /** The language's name in this language. */
  label: string;
  /** The language's name in English. */
  english: string;
  /** The code of the flag that stands for the language. */
  flag: string;
  /** The locale for formatting dates and numbers. */
  intl: string;
  /** The quotation marks of the language: the opening one and the closing one. */
  quotes: string;
}

/**
 * The languages of the launcher, in the order of the menu. English is the source of all translations, and the
 * fallback for missing texts.
 */
export const LANGUAGES = {
  en: { label: 'English', english: 'English', flag: 'GB', intl: 'en-US', quotes: '“”' },
  id: { label: 'Bahasa Indonesia', english: 'Indonesian', flag: 'ID', intl: 'id-ID', quotes: '“”' },
  ca: { label: 'Català', english: 'Catalan', flag: 'ES-CT', intl: 'ca-ES', quotes: '«»' },
  de: { label: 'Deutsch', english: 'German', flag: 'DE', intl: 'de-DE', quotes: '„“' },
  es: { label: 'Español', english: 'Spanish', flag: 'ES', intl: 'es-ES', quotes: '“”' },
  fr: { label: 'Français', english: 'French', flag: 'FR', intl: 'fr-FR', quotes: '«»' },
  it: { label: 'Italiano', english: 'Italian', flag: 'IT', intl: 'it-IT', quotes: '“”' },
  pt: { label: 'Português', english: 'Portuguese (Brazil)', flag: 'BR', intl: 'pt-BR', quotes: '“”' },
  tr: { label: 'Türkçe', english: 'Turkish', flag: 'TR', intl: 'tr-TR', quotes: '“”' },
  ru: { label: 'Русский', english: 'Russian', flag: 'RU', intl: 'ru-RU', quotes: '«»' },
  ja: { label: '日本語', english: 'Japanese', flag: 'JP', intl: 'ja-JP', quotes: '「」' },
  zh: { label: '中文', english: 'Chinese (Simplified)', flag: 'CN', intl: 'zh-CN', quotes: '“”' },
} as const satisfies Readonly<Record<string, Language>>;

export type LanguageCode = keyof typeof LANGUAGES;
export type FlagCode = (typeof LANGUAGES)[LanguageCode]['flag'];

export const LANGUAGE_CODES = Object.keys(LANGUAGES) as readonly LanguageCode[];

export const isLanguageCode = (code: unknown): code is LanguageCode =>
  typeof code === 'string' && Object.hasOwn(LANGUAGES, code);

/**
 * Returns the language for a tag such as "pt-BR", "de_DE" or "EN". Null if the launcher doesn't have this
 * language.
 */
export function parseLanguageTag(tag: unknown): LanguageCode | null {
  if (typeof tag !== 'string') return null;
  const code = tag.trim().toLowerCase().replaceAll('_', '-');
  if (isLanguageCode(code)) return code;
  const [language] = code.split('-', 1);
  return isLanguageCode(language) ? language : null;
}

/** Like `parseLanguageTag`, but returns English for unknown languages. */
export const normaliseUiLocale = (tag: unknown): LanguageCode => parseLanguageTag(tag) ?? 'en';

/** Rounds to a whole percentage, such as "40%". In Turkish, the sign comes first: "%40". */
export const formatPercent = (percent: number, language: string): string =>
  language === 'tr' ? `%${Math.round(percent)}` : `${Math.round(percent)}%`;
