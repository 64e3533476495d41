import { createContext, useContext, useMemo, useSyncExternalStore, type ReactNode } from 'react';
import { DEFAULT_LOCALE } from './localeRegistry.ts';
import { getLocale, subscribeLocale } from './localeStore.ts';
import { localeTable, subscribeArrivals } from './translationCatalog.ts';
import { createTranslator, type Translator } from './translator.ts';

export const TranslatorContext = createContext<Translator | null>(null);

const subscribe = (listener: () => void) => {
  const stops = [subscribeLocale(listener), subscribeArrivals(listener)];
  return () => stops.forEach((stop) => stop());
};

/** Every page below redraws in the new language at once, without a reload. */
export function I18nProvider({ children }: { children: ReactNode }) {
  const locale = useSyncExternalStore(subscribe, getLocale);
  const hasArrived = useSyncExternalStore(subscribe, () => localeTable(getLocale()) !== undefined);
  // A translator made while the locale's texts were still on their way speaks English.
  // eslint-disable-next-line react/exhaustive-deps
  const translator = useMemo(() => createTranslator(locale), [locale, hasArrived]);
  return <TranslatorContext value={translator}>{children}</TranslatorContext>;
}

export const useTranslator = (): Translator => {
  const translator = useContext(TranslatorContext);
  return useMemo(() => translator ?? createTranslator(DEFAULT_LOCALE), [translator]);
};
