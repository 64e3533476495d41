import { isLanguageCode, type LanguageCode } from '../../shared/languages.ts';
import { createWatched, type Watched } from '../watched.ts';

/** `pt-BR`, `de_DE` and `EN` name a language of ours; anything else gives null. */
function readLanguage(tag: unknown): LanguageCode | null {
  if (typeof tag !== 'string') return null;
  const code = tag.trim().toLowerCase().replaceAll('_', '-');
  if (isLanguageCode(code)) return code;
  const [language] = code.split('-', 1);
  return isLanguageCode(language) ? language : null;
}

export const normaliseUiLocale = (tag: unknown): LanguageCode => readLanguage(tag) ?? 'en';

/** The one language that the main process speaks; pages choose it. Whoever renders text elsewhere watches it. */
export interface UiLocale extends Watched<LanguageCode> {
  /** Answers whether the language changed. A tag that names no language of ours changes nothing. */
  setUiLocale(tag: unknown): boolean;
}

export function createUiLocale(): UiLocale {
  const language = createWatched<LanguageCode>('en');
  return {
    get value() {
      return language.value;
    },
    watch: language.watch,
    setUiLocale(tag) {
      const code = readLanguage(tag);
      if (code === null || code === language.value) return false;
      language.set(code);
      return true;
    },
  };
}
