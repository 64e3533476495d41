import { createContext, useContext, useMemo, useSyncExternalStore, type ReactNode } from 'react';
import { DEFAULT_LOCALE, type LocaleCode } from './localeRegistry.ts';
import { getLocale, subscribeLocale } from './localeStore.ts';
import { getLocaleTable, subscribeToLoadedTexts } from './translationCatalog.ts';
import { mergedLocaleTable } from './mergedLocaleTable.ts';
import { createTranslator, type Translator } from './translator.ts';

export const TranslatorContext = createContext<Translator | null>(null);

const subscribe = (listener: () => void) => {
  const stops = [subscribeLocale(listener), subscribeToLoadedTexts(listener)];
  return () => stops.forEach((stop) => stop());
};

let spoken: LocaleCode = DEFAULT_LOCALE;
/** The one before it is spoken until a language's texts are there. */
const spokenLocale = () => {
  if (getLocaleTable(getLocale())) spoken = getLocale();
  return spoken;
};

/** Every page below redraws in the new language at once, without a reload. */
export function I18nProvider({ children }: { children: ReactNode }) {
  const locale = useSyncExternalStore(subscribe, spokenLocale);
  const table = useSyncExternalStore(subscribe, () => mergedLocaleTable(spokenLocale()));
  // A translator knows the texts that were there when it was made.
  // eslint-disable-next-line react/exhaustive-deps
  const translator = useMemo(() => createTranslator(locale), [locale, table]);
  return <TranslatorContext value={translator}>{children}</TranslatorContext>;
}

export const useTranslator = (): Translator => {
  const translator = useContext(TranslatorContext);
  return useMemo(() => translator ?? createTranslator(DEFAULT_LOCALE), [translator]);
};

/** For names that are the same in every language. */
export const useEnglish = (): Translator => {
  const translator = useTranslator();
  // eslint-disable-next-line react/exhaustive-deps -- another one is there once more texts have arrived
  return useMemo(() => createTranslator(DEFAULT_LOCALE), [translator]);
};
