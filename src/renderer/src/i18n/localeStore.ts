import { createStore } from '../data/createStore.ts';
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
const locale = createStore<LocaleCode>(
  isSupportedLocale(storedLocale) ? storedLocale : DEFAULT_LOCALE,
  // Studio is another window, which speaks the same language.
  () => {
    const takeOver = ({ key, newValue }: StorageEvent) =>
      key === LOCALE_KEY && isSupportedLocale(newValue) && locale.set(newValue);
    window.addEventListener('storage', takeOver);
    return () => window.removeEventListener('storage', takeOver);
  },
);

export const getLocale = locale.get;
export const subscribeLocale = locale.subscribe;

/** From now on the system's languages are no longer asked. */
export const markLocaleChosen = () => write(CHOSEN_KEY, '1');

export const isLocaleChosen = () => read(CHOSEN_KEY) === '1';

export function selectLocale(code: string, markChosen = true) {
  const changes = isSupportedLocale(code) && code !== locale.get();
  if (changes) write(LOCALE_KEY, code);
  if (markChosen) markLocaleChosen();
  if (changes) locale.set(code);
}
