import { LANGUAGE_CODES, type LanguageCode, isLanguageCode } from '../../../shared/languages.ts';
import { params } from '../page/address.ts';

/** pt_BR is pt; anything outside the twelve is English. The browser's own language is never asked. */
export const readLanguage = (raw: string | null): LanguageCode => {
  const tag = (raw ?? '').trim().toLowerCase().replaceAll('_', '-');
  const short = tag.split('-', 1)[0];
  return isLanguageCode(tag) ? tag : isLanguageCode(short) ? short : 'en';
};

export const langs: readonly LanguageCode[] = [...LANGUAGE_CODES];
export const lang: LanguageCode = readLanguage(params.get('lang'));

/** The tag that the browser's own rules go by: plurals, capitals, the forms of Han glyphs. */
export const languageTag = (code: LanguageCode): string =>
  ({ zh: 'zh-CN', pt: 'pt-BR' })[code as string] ?? code;
