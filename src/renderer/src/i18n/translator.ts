import { lookupKey, mergedLocaleTable } from './mergedLocaleTable.ts';
import type { PossiblyMissingKey, ListKey, TextKey } from './textKeys.ts';

export type TextValues = Readonly<Record<string, string | number>>;

export interface Translator {
  /** Returns the text at `key` with its placeholders filled in. Returns the key if there is no text. */
  (key: TextKey, values?: TextValues): string;
  /** The texts of a list, with their placeholders filled in. Empty if there is no such list. */
  list<Key extends string>(key: PossiblyMissingKey<Key, ListKey>, values?: TextValues): string[];
  /** The entries of a list, which may be objects. Empty if there is no such list. */
  items<Key extends string>(key: PossiblyMissingKey<Key, ListKey>): unknown[];
  /**
   * Whether there is a text, list or group at a key. Check this before calling `t` with a key that contains
   * an id from a web service.
   */
  has<Key extends string>(
    key: PossiblyMissingKey<Key, TextKey | ListKey>,
  ): key is PossiblyMissingKey<Key, TextKey | ListKey> & TextKey;
  readonly locale: string;
}

/**
 * A text split at its placeholders. Every second piece is a placeholder's name: "Hi {name}!" becomes `['Hi ',
 * 'name', '!']`.
 */
type TextPieces = readonly string[];
const splitAtPlaceholders = (text: string): TextPieces => text.split(/\{(\w+)\}/);

/** For some languages, a function that prevents line breaks between a foreign word and its ending. */
const PREVENT_LINE_BREAKS: Readonly<Record<string, (text: string) => string>> = {
  /** A no-break space between a Latin name and the particle that follows it, as in "TikTok が". */
  ja: (text) => text.replaceAll(/(?<=[\w}]) (?=\p{Script=Hiragana})/gu, '\u00A0'),
  /**
   * A word joiner behind the hyphen in words such as "live-mu" and "co-host". The launcher's fonts have no
   * no-break hyphen.
   */
  id: (text) => text.replaceAll(/-(?=(?:ku|mu|nya|host)\b)/g, '-\u2060'),
};

/** Fills in the placeholders. Text that looks like a placeholder inside a value is left as it is. */
function fill(pieces: TextPieces, values: TextValues = {}): string {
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
  const preventLineBreaks = PREVENT_LINE_BREAKS[locale];
  const splitText = preventLineBreaks
    ? (text: string) => splitAtPlaceholders(preventLineBreaks(text))
    : splitAtPlaceholders;
  // Splitting a text takes time, and pages request the same few hundred texts in each render.
  const cachedPieces = new Map<string, TextPieces>();

  const translate = (key: string, values?: TextValues) => {
    let pieces = cachedPieces.get(key);
    if (!pieces) {
      const value = lookup(key);
      if (typeof value !== 'string') return key;
      pieces = splitText(value);
      cachedPieces.set(key, pieces);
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
      return isList ? (value as string[]).map((text) => fill(splitText(text), values)) : [];
    },
  });
}
