import { LANGUAGE_CODES, type LanguageCode, normaliseUiLocale } from '../../../shared/languages.ts';
import { params } from '../page/address.ts';

export const langs: readonly LanguageCode[] = [...LANGUAGE_CODES];
/** Anything outside the twelve is English. The browser's own language is never asked. */
export const lang: LanguageCode = normaliseUiLocale(params.get('lang'));

/** The tag that the browser's own rules go by: plurals, capitals, the forms of Han glyphs. */
export const languageTag = (code: LanguageCode): string =>
  ({ zh: 'zh-CN', pt: 'pt-BR' })[code as string] ?? code;
