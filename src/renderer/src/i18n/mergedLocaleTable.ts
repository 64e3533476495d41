import { DEFAULT_LOCALE, isSupportedLocale, type LocaleCode } from './localeRegistry.ts';
import { createLazyTable, type LocaleTable } from './lazyTable.ts';
import { getLocaleTable } from './translationCatalog.ts';

const isGroup = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Merges two trees of texts. Where both have a text, `overrides` wins. Lists are replaced as a whole. */
export function deepMerge(base: unknown, overrides: unknown): unknown {
  if (overrides === undefined) return base;
  if (!isGroup(base) || !isGroup(overrides)) return overrides;
  const merged: Record<string, unknown> = Object.assign(Object.create(null), base);
  for (const [key, value] of Object.entries(overrides)) merged[key] = deepMerge(merged[key], value);
  return merged;
}

interface MergedTable {
  english: LocaleTable | undefined;
  localized: LocaleTable | undefined;
  table: LocaleTable;
}
const mergedTables = new Map<LocaleCode, MergedTable>();

/**
 * The texts of a language, with English texts where translations are missing. Returns the same object until
 * more texts have been loaded, so that callers can compare by identity.
 */
export function mergedLocaleTable(locale: string): LocaleTable {
  const code = isSupportedLocale(locale) ? locale : DEFAULT_LOCALE;
  const english = getLocaleTable(DEFAULT_LOCALE);
  const localized = getLocaleTable(code);
  const cached = mergedTables.get(code);
  if (cached && cached.english === english && cached.localized === localized) return cached.table;
  const names = [...new Set([...Object.keys(english ?? {}), ...Object.keys(localized ?? {})])];
  const table =
    english && localized === english
      ? english
      : createLazyTable(names, (name) => deepMerge(english?.[name], localized?.[name]));
  mergedTables.set(code, { english, localized, table });
  return table;
}

/**
 * Finds the text, list or group at a key such as `store.card.count`. Ignores inherited properties: the key
 * `constructor` finds nothing.
 */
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
