import { LANGUAGE_CODES, type LanguageCode, normaliseUiLocale } from '../../../shared/languages.ts';
import { params } from '../page/query.ts';

export const langs: readonly LanguageCode[] = [...LANGUAGE_CODES];
/**
 * The page's language, from the parameter `lang` of its URL. English if that is missing or unsupported. The
 * browser's own language is ignored.
 */
export const lang: LanguageCode = normaliseUiLocale(params.get('lang'));

/**
 * Returns the tag that browsers need for a language: "pt-BR" for "pt". It decides on plural forms, capitals
 * and the shapes of Chinese characters.
 */
export const getLanguageTag = (code: LanguageCode): string =>
  ({ zh: 'zh-CN', pt: 'pt-BR' })[code as string] ?? code;
