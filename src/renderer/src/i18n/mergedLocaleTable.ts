import { DEFAULT_LOCALE, isSupportedLocale, type LocaleCode } from './localeRegistry.ts';
import { createLazyTable, type LocaleTable } from './lazyTable.ts';
import { getLocaleTable } from './translationCatalog.ts';

const isGroup = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** `over` lies on `base`, group by group; a list replaces a list whole. */
export function deepMerge(base: unknown, over: unknown): unknown {
  if (over === undefined) return base;
  if (!isGroup(base) || !isGroup(over)) return over;
  const merged: Record<string, unknown> = Object.assign(Object.create(null), base);
  for (const [key, value] of Object.entries(over)) merged[key] = deepMerge(merged[key], value);
  return merged;
}

interface Merged {
  english: LocaleTable | undefined;
  own: LocaleTable | undefined;
  table: LocaleTable;
}
const merged = new Map<LocaleCode, Merged>();

/** The same table until more of its texts have come in. */
export function mergedLocaleTable(locale: string): LocaleTable {
  const code = isSupportedLocale(locale) ? locale : DEFAULT_LOCALE;
  const english = getLocaleTable(DEFAULT_LOCALE);
  const own = getLocaleTable(code);
  const known = merged.get(code);
  if (known && known.english === english && known.own === own) return known.table;
  const names = [...new Set([...Object.keys(english ?? {}), ...Object.keys(own ?? {})])];
  const table =
    english && own === english
      ? english
      : createLazyTable(names, (name) => deepMerge(english?.[name], own?.[name]));
  merged.set(code, { english, own, table });
  return table;
}

/** Walks down the dots. Only what a table itself holds counts: `constructor` is no text. */
export function lookupKey(table: LocaleTable, key: string): unknown {
  let value: unknown = table;
  for (const segment of key.split('.')) {
    if (typeof value !== 'object' || value === null) return undefined;
    if (Array.isArray(value) && !/^\d+$/.test(segment)) return undefined;
    if (!Object.hasOwn(value, segment)) return undefined;
    value = (value as Record<string, unknown>)[segment];
  }
  return value;
}
