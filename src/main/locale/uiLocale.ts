import { type LanguageCode, readLanguage } from '../../shared/languages.ts';
import { createWatched, type Watched } from '../watched.ts';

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
