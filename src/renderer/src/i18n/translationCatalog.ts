import { CATALOGUE_SCRIPTS } from 'virtual:catalogue';
import { lazyTable, type LocaleTable } from './lazyTable.ts';
import { isSupportedLocale, type LocaleCode } from './localeRegistry.ts';

const tables = new Map<LocaleCode, LocaleTable>();
const arrivals = new Set<(code: LocaleCode) => void>();

/** Nothing while the locale's script is still on its way. */
export const localeTable = (code: LocaleCode): LocaleTable | undefined => tables.get(code);

export async function loadCatalogue(code: LocaleCode): Promise<void> {
  if (tables.has(code)) return;
  const script = CATALOGUE_SCRIPTS[code];
  if (!script) return;
  const { default: documents } = await script();
  if (tables.has(code)) return;
  const parse = (name: string): unknown => JSON.parse(documents[name] ?? '{}');
  tables.set(code, lazyTable(Object.keys(documents), parse));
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
