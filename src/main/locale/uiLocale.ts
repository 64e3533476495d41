import { isLanguageCode, type LanguageCode } from '../../shared/languages.ts';

/** `pt-BR`, `de_DE` and `EN` name a language of ours; anything else gives null. */
function readLanguage(tag: unknown): LanguageCode | null {
  if (typeof tag !== 'string') return null;
  const code = tag.trim().toLowerCase().replaceAll('_', '-');
  if (isLanguageCode(code)) return code;
  const [language] = code.split('-', 1);
  return isLanguageCode(language) ? language : null;
}

export const normaliseUiLocale = (tag: unknown): LanguageCode => readLanguage(tag) ?? 'en';

/** The one language that the main process speaks; pages choose it. */
export interface UiLocale {
  readonly code: LanguageCode;
  /** Answers whether the language changed. A tag that names no language of ours changes nothing. */
  setUiLocale(tag: unknown): boolean;
}

/** `onChange` tells all who render text outside the launcher page. */
export function createUiLocale(onChange: (code: LanguageCode) => void): UiLocale {
  let current: LanguageCode = 'en';
  return {
    get code() {
      return current;
    },
    setUiLocale(tag) {
      const code = readLanguage(tag);
      if (code === null || code === current) return false;
      current = code;
      onChange(code);
      return true;
    },
  };
}
