import { useMemo, useSyncExternalStore } from 'react';
import { type DefaultName, createDefaultNameLookup } from '../../../shared/widgets/defaultNames.ts';
import { useTranslator } from '../i18n/index.ts';
import { isOverlayDefault, onOverlayCatalogsLoaded, overlayCatalogs, overlayWord } from './overlayTexts.ts';

/** Translates the widgets' built-in texts into the launcher's language, for Studio's fields. */
export interface OverlayTranslator {
  (key: string, vars?: Readonly<Record<string, string | number>>): string;
  /**
   * Translates a name that Studio has filled in by itself, such as the prize "Free skip", from any language
   * into the launcher's. Other names are returned unchanged.
   */
  stock(name: string): string;
  /**
   * The text to show in a field: `fallback` if `text` is the default text in any language, otherwise `text`.
   */
  toFieldText(key: string | undefined, text: string, fallback: string): string;
  /**
   * The text to store in the widget's settings. Null for a default text: without a stored text, the widget
   * shows the default in the language of its surface.
   */
  toStoredText(key: string | undefined, text: string): string | null;
}

/** Created once and kept: the widgets' texts don't change while the page is open. */
let findDefaultName: ((name: string) => DefaultName | undefined) | undefined;

export function createOverlayTranslator(locale: string): OverlayTranslator {
  const translate = (key: string, vars?: Readonly<Record<string, string | number>>) =>
    overlayWord(locale, key, vars);
  const isDefault = (key: string | undefined, text: string) =>
    key !== undefined && text !== '' && isOverlayDefault(key, text);
  return Object.assign(translate, {
    stock(name: string) {
      const catalogs = overlayCatalogs();
      if (!catalogs || name === '') return name;
      findDefaultName ??= createDefaultNameLookup(Object.values(catalogs), catalogs.en);
      const { key, n = '' } = findDefaultName(name) ?? {};
      return key === undefined ? name : translate(key, { n });
    },
    toFieldText: (key: string | undefined, text: string, fallback: string) =>
      isDefault(key, text) ? fallback : text,
    toStoredText: (key: string | undefined, text: string) => (isDefault(key, text) ? null : text),
  });
}

/** Renders the component again when the widgets' texts have been loaded. */
export function useOverlayTranslator(): OverlayTranslator {
  const { locale } = useTranslator();
  const catalogs = useSyncExternalStore(onOverlayCatalogsLoaded, overlayCatalogs);
  // oxlint-disable-next-line react/exhaustive-deps -- a new translator is needed when `catalogs` changes
  return useMemo(() => createOverlayTranslator(locale), [locale, catalogs]);
}
