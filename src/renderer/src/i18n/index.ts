export { formatPercent } from '../../../shared/languages.ts';
export { errorCodeText } from './errorCodeText.ts';
export { type PluralKey, pluralText } from './pluralText.ts';
export { I18nProvider, TranslatorContext, useEnglishTranslator, useTranslator } from './I18nProvider.tsx';
export {
  DEFAULT_LOCALE,
  formatDate,
  momentTime,
  isSupportedLocale,
  localeInfo,
  localeRegistry,
} from './localeRegistry.ts';
export type { LocaleCode, LocaleInfo } from './localeRegistry.ts';
export { getLocale, isLocaleChosen, markLocaleChosen, selectLocale, subscribeLocale } from './localeStore.ts';
export { translateMessage } from './message.ts';
export type { Message } from './message.ts';
export { joinSentences } from './joinSentences.ts';
export type { TextKey } from './textKeys.ts';
export {
  areAllTextsLoaded,
  loadAllTexts,
  loadStartupTexts,
  loadAllTextsWithFallback,
} from './translationCatalog.ts';
export { createTranslator } from './translator.ts';
export type { TextValues, Translator } from './translator.ts';
