import { DEFAULT_LOCALE, isSupportedLocale, type LocaleCode } from './localeRegistry.ts';

const LOCALE_KEY = 'zl-locale';
const CHOSEN_KEY = 'zl-locale-set';

const read = (key: string): string | null => {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
};

const write = (key: string, value: string) => {
  try {
    localStorage.setItem(key, value);
  } catch {
    // The choice then lasts until the page closes.
  }
};

const storedLocale = read(LOCALE_KEY);
let current: LocaleCode = isSupportedLocale(storedLocale) ? storedLocale : DEFAULT_LOCALE;
const listeners = new Set<(code: LocaleCode) => void>();

export const getLocale = (): LocaleCode => current;

/** From now on the system's languages are no longer asked. */
export const markLocaleChosen = () => write(CHOSEN_KEY, '1');

export const isLocaleChosen = () => read(CHOSEN_KEY) === '1';

export function selectLocale(code: string, markChosen = true) {
  const changes = isSupportedLocale(code) && code !== current;
  if (changes) {
    current = code;
    write(LOCALE_KEY, code);
  }
  if (markChosen) markLocaleChosen();
  if (!changes) return;
  for (const listener of listeners) {
    try {
      listener(code);
    } catch (error) {
      console.error('A listener to the language failed', error);
    }
  }
}

export function subscribeLocale(listener: (code: LocaleCode) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
