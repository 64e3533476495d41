import { CATALOGUE_SCRIPTS, type TextFiles } from 'virtual:catalogue';
import { createLazyTable, type LocaleTable } from './lazyTable.ts';
import { DEFAULT_LOCALE, isSupportedLocale, type LocaleCode } from './localeRegistry.ts';

const localeTables = new Map<LocaleCode, LocaleTable>();
const localesWithAllTexts = new Set<LocaleCode>();
const loadListeners = new Set<() => void>();

/** The loaded texts of a language. Undefined until its script has been loaded. */
export const getLocaleTable = (code: LocaleCode): LocaleTable | undefined => localeTables.get(code);

function setLoadedTexts(code: LocaleCode, textFileSets: readonly TextFiles[]) {
  const parse = (fileName: string): unknown =>
    Object.assign({}, ...textFileSets.map((textFiles): unknown => JSON.parse(textFiles[fileName] ?? '{}')));
  localeTables.set(code, createLazyTable(Object.keys(textFileSets[0] ?? {}), parse));
  for (const listener of loadListeners) listener();
}

/**
 * Loads all texts that the first frame may need. The texts of single games are left out: `loadAllTexts` loads
 * them later.
 */
export async function loadStartupTexts(code: LocaleCode): Promise<void> {
  const catalogueScript = await CATALOGUE_SCRIPTS[code]?.();
  if (catalogueScript && !localeTables.has(code)) setLoadedTexts(code, [catalogueScript.default]);
}

/** Loads all texts of a language, including those of single games. */
export async function loadAllTexts(code: LocaleCode): Promise<void> {
  const catalogueScript = await CATALOGUE_SCRIPTS[code]?.();
  const gameTexts = await catalogueScript?.games?.();
  if (!catalogueScript || localesWithAllTexts.has(code)) return;
  localesWithAllTexts.add(code);
  setLoadedTexts(code, gameTexts ? [catalogueScript.default, gameTexts.default] : [catalogueScript.default]);
}

/**
 * Whether the texts of single games have been loaded, such as the names of their actions. Until then, a page
 * would show text keys in their place.
 */
export const areAllTextsLoaded = (locale: string): boolean =>
  [DEFAULT_LOCALE, locale].every((code) => isSupportedLocale(code) && localesWithAllTexts.has(code));

/**
 * Loads all texts of a language, and the English texts that replace missing translations. Await this before
 * storing a translated name, such as the prizes of a new widget, which are named after a game's actions.
 */
export async function loadAllTextsWithFallback(locale: LocaleCode): Promise<void> {
  await Promise.all([loadAllTexts(DEFAULT_LOCALE), loadAllTexts(locale)]);
}

/** Calls `listener` each time that more texts have been loaded. Returns a function that ends this. */
export function subscribeToLoadedTexts(listener: () => void): () => void {
  loadListeners.add(listener);
  return () => void loadListeners.delete(listener);
}
