import { useMemo, useSyncExternalStore } from 'react';
import { type StockName, stockNames } from '../../../shared/widgets/stockNames.ts';
import { useTranslator } from '../i18n/index.ts';
import { isOverlayDefault, onOverlayCatalogsLoaded, overlayCatalogs, overlayWord } from './overlayTexts.ts';

/** The widgets' own words in the launcher's language, for fields that show and set them. */
export interface OverlayTranslator {
  (key: string, vars?: Readonly<Record<string, string | number>>): string;
  /** A name that Studio once filled in, in today's language; any other name as it is. */
  stock(name: string): string;
  /** A text as a field shows it: a default of any language is `fallback`. */
  toFieldText(key: string | undefined, text: string, fallback: string): string;
  /** A text as it is stored: a default isn't, so that it follows the language of whoever sees it. */
  toStoredText(key: string | undefined, text: string): string | null;
}

/** Learned once: the widgets' words stay the same for as long as the page lives. */
let findStock: ((name: string) => StockName | undefined) | undefined;

export function createOverlayTranslator(locale: string): OverlayTranslator {
  const word = (key: string, vars?: Readonly<Record<string, string | number>>) =>
    overlayWord(locale, key, vars);
  const isDefault = (key: string | undefined, text: string) =>
    key !== undefined && text !== '' && isOverlayDefault(key, text);
  return Object.assign(word, {
    stock(name: string) {
      const catalogs = overlayCatalogs();
      if (!catalogs || name === '') return name;
      findStock ??= stockNames(Object.values(catalogs), catalogs.en);
      const { key, n = '' } = findStock(name) ?? {};
      return key === undefined ? name : word(key, { n });
    },
    toFieldText: (key: string | undefined, text: string, fallback: string) =>
      isDefault(key, text) ? fallback : text,
    toStoredText: (key: string | undefined, text: string) => (isDefault(key, text) ? null : text),
  });
}

/** Draws the component again once the words are there. */
export function useOverlayTranslator(): OverlayTranslator {
  const { locale } = useTranslator();
  const catalogs = useSyncExternalStore(onOverlayCatalogsLoaded, overlayCatalogs);
  // oxlint-disable-next-line react/exhaustive-deps -- the words read the catalogues by themselves
  return useMemo(() => createOverlayTranslator(locale), [locale, catalogs]);
}
