/**
 * The languages of the launcher, in the order of the menu. English is the source of all translations, and the
 * fallback for missing texts.
 * - label: the language's name in this language
 * - english: its English name
 * - flag: the code of the flag that stands for it
 * - intl: the locale for formatting dates and numbers
 */
export const LANGUAGES = {
  en: { label: 'English', english: 'English', flag: 'GB', intl: 'en-US' },
  id: { label: 'Bahasa Indonesia', english: 'Indonesian', flag: 'ID', intl: 'id-ID' },
  ca: { label: 'Català', english: 'Catalan', flag: 'ES-CT', intl: 'ca-ES' },
  de: { label: 'Deutsch', english: 'German', flag: 'DE', intl: 'de-DE' },
  es: { label: 'Español', english: 'Spanish', flag: 'ES', intl: 'es-ES' },
  fr: { label: 'Français', english: 'French', flag: 'FR', intl: 'fr-FR' },
  it: { label: 'Italiano', english: 'Italian', flag: 'IT', intl: 'it-IT' },
  pt: { label: 'Português', english: 'Portuguese (Brazil)', flag: 'BR', intl: 'pt-BR' },
  tr: { label: 'Türkçe', english: 'Turkish', flag: 'TR', intl: 'tr-TR' },
  ru: { label: 'Русский', english: 'Russian', flag: 'RU', intl: 'ru-RU' },
  ja: { label: '日本語', english: 'Japanese', flag: 'JP', intl: 'ja-JP' },
  zh: { label: '中文', english: 'Chinese (Simplified)', flag: 'CN', intl: 'zh-CN' },
} as const;

export type LanguageCode = keyof typeof LANGUAGES;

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
