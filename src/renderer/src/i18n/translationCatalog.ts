import { CATALOGUE_SCRIPTS, type Documents } from 'virtual:catalogue';
import { createLazyTable, type LocaleTable } from './lazyTable.ts';
import { DEFAULT_LOCALE, isSupportedLocale, type LocaleCode } from './localeRegistry.ts';

const tables = new Map<LocaleCode, LocaleTable>();
const whole = new Set<LocaleCode>();
const arrivals = new Set<() => void>();

/** Nothing while the locale's script is still on its way. */
export const getLocaleTable = (code: LocaleCode): LocaleTable | undefined => tables.get(code);

function arrive(code: LocaleCode, scripts: readonly Documents[]) {
  const parse = (name: string): unknown =>
    Object.assign({}, ...scripts.map((documents): unknown => JSON.parse(documents[name] ?? '{}')));
  tables.set(code, createLazyTable(Object.keys(scripts[0] ?? {}), parse));
  for (const listener of arrivals) listener();
}

/** All that the first frame can show. The texts of single games come with the whole catalogue. */
export async function loadStartupTexts(code: LocaleCode): Promise<void> {
  const script = await CATALOGUE_SCRIPTS[code]?.();
  if (script && !tables.has(code)) arrive(code, [script.default]);
}

export async function loadAllTexts(code: LocaleCode): Promise<void> {
  const script = await CATALOGUE_SCRIPTS[code]?.();
  const games = await script?.games?.();
  if (!script || whole.has(code)) return;
  whole.add(code);
  arrive(code, games ? [script.default, games.default] : [script.default]);
}

/** Whether a page can name what is in single games: until then it would show their ids. */
export const hasGameTexts = (locale: string): boolean =>
  [DEFAULT_LOCALE, locale].every((code) => isSupportedLocale(code) && whole.has(code));

/** What is named once and kept, such as a new widget's prizes, waits for the names of the game's actions. */
export async function loadGameTexts(locale: LocaleCode): Promise<void> {
  await Promise.all([loadAllTexts(DEFAULT_LOCALE), loadAllTexts(locale)]);
}

export function subscribeToLoadedTexts(listener: () => void): () => void {
  arrivals.add(listener);
  return () => void arrivals.delete(listener);
}
