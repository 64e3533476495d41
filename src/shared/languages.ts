/** The twelve languages in menu order. English is the source and the fallback. */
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

/** `pt-BR`, `de_DE` and `EN` name a language of ours; anything else gives null. */
export function readLanguage(tag: unknown): LanguageCode | null {
  if (typeof tag !== 'string') return null;
  const code = tag.trim().toLowerCase().replaceAll('_', '-');
  if (isLanguageCode(code)) return code;
  const [language] = code.split('-', 1);
  return isLanguageCode(language) ? language : null;
}

export const normaliseUiLocale = (tag: unknown): LanguageCode => readLanguage(tag) ?? 'en';
