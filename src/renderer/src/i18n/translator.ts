import { lookupKey, mergedLocaleTable } from './mergedLocaleTable.ts';
import type { CheckableKey, ListKey, TextKey } from './textKeys.ts';

export type TextValues = Readonly<Record<string, string | number>>;

export interface Translator {
  /** The text at the key, its placeholders filled; the key itself where there is no text. */
  (key: TextKey, values?: TextValues): string;
  list<Key extends string>(key: CheckableKey<Key, ListKey>, values?: TextValues): string[];
  items<Key extends string>(key: CheckableKey<Key, ListKey>): unknown[];
  /** Lets a key through to `t` that was built from an id of the web service's. */
  has<Key extends string>(
    key: CheckableKey<Key, TextKey | ListKey>,
  ): key is CheckableKey<Key, TextKey | ListKey> & TextKey;
  readonly locale: string;
}

/** A text cut at its placeholders: every second piece is the name of one. */
type Pieces = readonly string[];
const cut = (text: string): Pieces => text.split(/\{(\w+)\}/);

/** No line begins with what belongs to the foreign word before it. */
const KEEP_ENDINGS: Readonly<Record<string, (text: string) => string>> = {
  /** The particle of a Latin name: "TikTok が". */
  ja: (text) => text.replaceAll(/(?<=[\w}]) (?=\p{Script=Hiragana})/gu, '\u00A0'),
  /** "live-mu", "co-host". A word joiner, as our faces have no hyphen that never breaks. */
  id: (text) => text.replaceAll(/-(?=(?:ku|mu|nya|host)\b)/g, '-\u2060'),
};

/** What a value brings in is never filled again. */
function fill(pieces: Pieces, values: TextValues = {}): string {
  let text = pieces[0] ?? '';
  for (let index = 1; index < pieces.length; index += 2) {
    const name = pieces[index] ?? '';
    text += Object.hasOwn(values, name) ? String(values[name]) : `{${name}}`;
    text += pieces[index + 1] ?? '';
  }
  return text;
}

export function createTranslator(locale: string): Translator {
  const table = mergedLocaleTable(locale);
  const lookup = (key: string) => lookupKey(table, key);
  const keepEndings = KEEP_ENDINGS[locale];
  const cutText = keepEndings ? (text: string) => cut(keepEndings(text)) : cut;
  // Pages ask for the same few hundred texts at every render.
  const known = new Map<string, Pieces>();

  const translate = (key: string, values?: TextValues) => {
    let pieces = known.get(key);
    if (!pieces) {
      const value = lookup(key);
      if (typeof value !== 'string') return key;
      pieces = cutText(value);
      known.set(key, pieces);
    }
    return fill(pieces, values);
  };
  return Object.assign(translate, {
    locale,
    has: (key: string): key is never => lookup(key) !== undefined,
    items: (key: string) => {
      const value = lookup(key);
      return Array.isArray(value) ? (value as unknown[]) : [];
    },
    list: (key: string, values?: TextValues) => {
      const value = lookup(key);
      const isList = Array.isArray(value) && value.every((text) => typeof text === 'string');
      return isList ? (value as string[]).map((text) => fill(cutText(text), values)) : [];
    },
  });
}
