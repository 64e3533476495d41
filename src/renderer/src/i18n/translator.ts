import { lookupKey, mergedLocaleTable } from './mergedLocaleTable.ts';

export type TextValues = Readonly<Record<string, string | number>>;

export interface Translator {
  /** The text at the key, its placeholders filled; the key itself where there is no text. */
  (key: string, values?: TextValues): string;
  list(key: string, values?: TextValues): string[];
  items(key: string): unknown[];
  has(key: string): boolean;
  readonly locale: string;
}

/** One pass: what a value brings in is never filled again. */
export const interpolate = (text: string, values?: TextValues): string =>
  values && text.includes('{')
    ? text.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
        Object.hasOwn(values, name) ? String(values[name]) : placeholder,
      )
    : text;

export function createTranslator(locale: string): Translator {
  const table = mergedLocaleTable(locale);
  const found = new Map<string, unknown>();
  const lookup = (key: string): unknown => {
    const known = found.get(key);
    if (known !== undefined) return known;
    const value = lookupKey(table, key);
    if (value !== undefined) found.set(key, value);
    return value;
  };

  const translate = (key: string, values?: TextValues) => {
    const value = lookup(key);
    return typeof value === 'string' ? interpolate(value, values) : key;
  };
  return Object.assign(translate, {
    locale,
    has: (key: string) => lookup(key) !== undefined,
    items: (key: string) => {
      const value = lookup(key);
      return Array.isArray(value) ? (value as unknown[]) : [];
    },
    list: (key: string, values?: TextValues) => {
      const value = lookup(key);
      const isList = Array.isArray(value) && value.every((text) => typeof text === 'string');
      return isList ? (value as string[]).map((text) => interpolate(text, values)) : [];
    },
  });
}
