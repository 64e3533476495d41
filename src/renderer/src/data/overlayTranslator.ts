import { useMemo, useSyncExternalStore } from 'react';
import { type DefaultNameTextKey, createDefaultNameParser } from '../../../shared/widgets/defaultNames.ts';
import { useTranslator } from '../i18n/index.ts';
import { isOverlayDefault, onOverlayTextsLoaded, overlayCatalogs, overlayWord } from './overlayTexts.ts';

/** Translates the widgets' built-in texts into the launcher's language, for Studio's fields. */
export interface OverlayTranslator {
  (key: string, vars?: Readonly<Record<string, string | number>>): string;
  /**
   * Translates a name that Studio has filled in by itself, such as the prize "Free skip", from any language
   * into the launcher's. Other names are returned unchanged.
   */
  translateNameIfDefault(name: string): string;
  /**
   * The text to show in a field: `defaultText` if `storedText` is the default text in any language,
   * otherwise `storedText`.
   */
  getTextToShow(key: string | undefined, storedText: string, defaultText: string): string;
  /**
   * The text to store in the widget's settings. Null for a default text: without a stored text, the widget
   * shows the default in the language of the page that it is on.
   */
  getTextToStore(key: string | undefined, shownText: string): string | null;
}

/** Created once and kept: the widgets' texts don't change while the page is open. */
let findDefaultNameKey: ((name: string) => DefaultNameTextKey | undefined) | undefined;

export function createOverlayTranslator(locale: string): OverlayTranslator {
  const translate = (key: string, vars?: Readonly<Record<string, string | number>>) =>
    overlayWord(locale, key, vars);
  const isDefault = (key: string | undefined, text: string) =>
    key !== undefined && text !== '' && isOverlayDefault(key, text);
  return Object.assign(translate, {
    translateNameIfDefault(name: string) {
      const textsByLanguage = overlayCatalogs();
      if (!textsByLanguage || name === '') return name;
      findDefaultNameKey ??= createDefaultNameParser(Object.values(textsByLanguage), textsByLanguage.en);
      const { key, prizeNumber: n = '' } = findDefaultNameKey(name) ?? {};
      return key === undefined ? name : translate(key, { n });
    },
    getTextToShow: (key: string | undefined, storedText: string, defaultText: string) =>
      isDefault(key, storedText) ? defaultText : storedText,
    getTextToStore: (key: string | undefined, shownText: string) =>
      isDefault(key, shownText) ? null : shownText,
  });
}

/** Returns a translator for the widgets' texts. The component renders again when these have been loaded. */
export function useOverlayTranslator(): OverlayTranslator {
  const { locale } = useTranslator();
  const overlayTexts = useSyncExternalStore(onOverlayTextsLoaded, overlayCatalogs);
  // oxlint-disable-next-line react/exhaustive-deps -- a new translator is needed when `overlayTexts` changes
  return useMemo(() => createOverlayTranslator(locale), [locale, overlayTexts]);
}
