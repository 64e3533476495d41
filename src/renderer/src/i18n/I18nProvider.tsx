import { createContext, useContext, useMemo, useSyncExternalStore, type ReactNode } from 'react';
import { DEFAULT_LOCALE, type LocaleCode } from './localeRegistry.ts';
import { getLocale, subscribeLocale } from './localeStore.ts';
import { getLocaleTable, subscribeToLoadedTexts } from './translationCatalog.ts';
import { mergedLocaleTable } from './mergedLocaleTable.ts';
import { createTranslator, type Translator } from './translator.ts';

export const TranslatorContext = createContext<Translator | null>(null);

const subscribe = (listener: () => void) => {
  const unsubscribers = [subscribeLocale(listener), subscribeToLoadedTexts(listener)];
  return () => unsubscribers.forEach((stop) => stop());
};

let shownLocale: LocaleCode = DEFAULT_LOCALE;
/** The selected language. While its texts are still being loaded, this is the previous language. */
const getShownLocale = () => {
  if (getLocaleTable(getLocale())) shownLocale = getLocale();
  return shownLocale;
};

/**
 * Gives the components below it a translator. They render again when the streamer selects another language.
 */
export function I18nProvider({ children }: { children: ReactNode }) {
  const locale = useSyncExternalStore(subscribe, getShownLocale);
  const table = useSyncExternalStore(subscribe, () => mergedLocaleTable(getShownLocale()));
  // A translator only knows the texts that were loaded when it was created, so create a new one with each
  // `table`.
  // eslint-disable-next-line react/exhaustive-deps
  const translator = useMemo(() => createTranslator(locale), [locale, table]);
  return <TranslatorContext value={translator}>{children}</TranslatorContext>;
}

/** The translator for the selected language. */
export const useTranslator = (): Translator => {
  const translator = useContext(TranslatorContext);
  return useMemo(() => translator ?? createTranslator(DEFAULT_LOCALE), [translator]);
};

/** The English translator, for names that are the same in every language. */
export const useEnglishTranslator = (): Translator => {
  const translator = useTranslator();
  // eslint-disable-next-line react/exhaustive-deps -- `translator` changes when more texts have been loaded
  return useMemo(() => createTranslator(DEFAULT_LOCALE), [translator]);
};
