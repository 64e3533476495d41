import { CATALOGUE_SCRIPTS } from 'virtual:catalogue';
import { isSupportedLocale, type LocaleCode } from './localeRegistry.ts';

export type LocaleTable = Readonly<Record<string, unknown>>;

/** Each locale as the JSON text of its script, until somebody reads in it. */
const texts = new Map<LocaleCode, string>();
const tables = new Map<LocaleCode, LocaleTable>();
const arrivals = new Set<(code: LocaleCode) => void>();

/** Namespace to document; nothing while the locale's script is still on its way. */
export function localeTable(code: LocaleCode): LocaleTable | undefined {
  const parsed = tables.get(code);
  if (parsed) return parsed;
  const text = texts.get(code);
  if (text === undefined) return undefined;
  const table = JSON.parse(text) as LocaleTable;
  tables.set(code, table);
  texts.delete(code);
  return table;
}

export async function loadCatalogue(code: LocaleCode): Promise<void> {
  if (tables.has(code) || texts.has(code)) return;
  const script = CATALOGUE_SCRIPTS[code];
  if (!script) return;
  const { default: text } = await script();
  if (tables.has(code) || texts.has(code)) return;
  texts.set(code, text);
  for (const listener of arrivals) listener(code);
}

/** Brings in every locale, so that a change of language never waits. */
export async function loadAllCatalogues(): Promise<void> {
  const codes = Object.keys(CATALOGUE_SCRIPTS).filter(isSupportedLocale);
  await Promise.allSettled(codes.map(loadCatalogue));
}

export function subscribeArrivals(listener: (code: LocaleCode) => void): () => void {
  arrivals.add(listener);
  return () => void arrivals.delete(listener);
}
