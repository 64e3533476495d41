export { codeText } from './codeText.ts';
export { type CountedText, countText } from './countText.ts';
export { I18nProvider, TranslatorContext, useEnglish, useTranslator } from './I18nProvider.tsx';
export {
  DEFAULT_LOCALE,
  formatDate,
  formatPercent,
  momentTime,
  isSupportedLocale,
  localeInfo,
  localeRegistry,
} from './localeRegistry.ts';
export type { LocaleCode, LocaleInfo } from './localeRegistry.ts';
export { getLocale, isLocaleChosen, markLocaleChosen, selectLocale, subscribeLocale } from './localeStore.ts';
export { messageText } from './message.ts';
export type { Message } from './message.ts';
export { sentences } from './sentences.ts';
export type { TextKey } from './textKeys.ts';
export { hasGameTexts, loadCatalogue, loadFirstTexts, loadGameTexts } from './translationCatalog.ts';
export { createTranslator } from './translator.ts';
export type { TextValues, Translator } from './translator.ts';
