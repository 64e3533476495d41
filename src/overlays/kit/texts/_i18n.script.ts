import { LANGUAGE_CODES, type LanguageCode } from '../../../shared/languages.ts';
import type { Catalogue, Texts } from './catalogue.ts';

/**
 * The build packs `texts/*.json`, because every page starts with all twelve: the keys stand once, and a language is
 * one text with a line for each key. An empty line is a plural form that the language doesn't have.
 */
declare const PACKED_TEXTS: { keys: string; languages: Partial<Record<LanguageCode, string>> };

// Once: the build writes the texts in wherever the name stands.
const texts = PACKED_TEXTS;
const keys = texts.keys.split('\n');

const unpack = (packed: string): Texts => {
  const catalogue: Record<string, string> = {};
  const lines = packed.split('\n');
  keys.forEach((key, i) => {
    const text = lines[i];
    if (text) catalogue[key] = text;
  });
  return catalogue;
};

const catalogs: Partial<Record<LanguageCode, Texts>> = {};
for (const code of LANGUAGE_CODES) {
  const packed = texts.languages[code];
  if (!packed) continue;
  // A page mostly reads its own language and English: the others wait until somebody asks.
  let catalogue: Texts | undefined;
  Object.defineProperty(catalogs, code, { enumerable: true, get: () => (catalogue ??= unpack(packed)) });
}

Object.assign(globalThis, { WKI18N: { v: 1, langs: LANGUAGE_CODES, catalogs } satisfies Catalogue });
