import { createStore } from '../data/createStore.ts';
import { DEFAULT_LOCALE, isSupportedLocale, type LocaleCode } from './localeRegistry.ts';

const LOCALE_KEY = 'zl-locale';
const CHOSEN_KEY = 'zl-locale-set';

const readText = (key: string): string | null => {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
};

const writeText = (key: string, value: string) => {
  try {
    localStorage.setItem(key, value);
  } catch {
    // Without local storage, the selected language is forgotten when the page closes.
  }
};

const storedLocale = readText(LOCALE_KEY);
const locale = createStore<LocaleCode>(
  isSupportedLocale(storedLocale) ? storedLocale : DEFAULT_LOCALE,
  // Studio is another window. It follows the launcher's language through local storage.
  () => {
    const applyStoredLocale = ({ key, newValue }: StorageEvent) =>
      key === LOCALE_KEY && isSupportedLocale(newValue) && locale.set(newValue);
    window.addEventListener('storage', applyStoredLocale);
    return () => window.removeEventListener('storage', applyStoredLocale);
  },
);

export const getLocale = locale.get;
export const subscribeLocale = locale.subscribe;

/**
 * Records that the streamer has selected a language. The launcher then no longer uses the system's language.
 */
export const markLocaleChosen = () => writeText(CHOSEN_KEY, '1');

export const isLocaleChosen = () => readText(CHOSEN_KEY) === '1';

/** Changes the language. `markChosen` is false if the launcher has selected it, and not the streamer. */
export function selectLocale(code: string, markChosen = true) {
  const hasChanged = isSupportedLocale(code) && code !== locale.get();
  if (hasChanged) writeText(LOCALE_KEY, code);
  if (markChosen) markLocaleChosen();
  if (hasChanged) locale.set(code);
}
