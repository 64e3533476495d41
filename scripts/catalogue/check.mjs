import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { BOOKKEEPING, CATALOGUE, localesOf, namespacesOf, readJson, SOURCE } from './tree.mjs';

/** Every text of a document with its key, groups and lists unrolled; what may not stand there is named. */
function textsOf(document, namespace, faults) {
  const texts = new Map();
  const walk = (value, key) => {
    if (typeof value === 'string') {
      if (value === '') faults.push(`${namespace}.${key}: an empty text`);
      texts.set(key, value);
    } else if (value === null || typeof value !== 'object') {
      faults.push(`${namespace}.${key}: neither a text nor a group`);
    } else {
      for (const [name, inner] of Object.entries(value)) {
        if (name.includes('.')) faults.push(`${namespace}.${key}: "${name}" holds a dot`);
        walk(inner, key ? `${key}.${name}` : name);
      }
    }
  };
  walk(document, '');
  return texts;
}

const placeholdersOf = (text) => [...new Set(text.match(/\{\w+\}/g) ?? [])].toSorted().join(' ');

/** Keys without the places inside lists of texts: a translated list may have another length. */
function shapeOf(document) {
  const keys = [];
  const walk = (value, key) => {
    const isTextList = Array.isArray(value) && value.every((item) => typeof item === 'string');
    if (typeof value !== 'object' || value === null || isTextList) return void keys.push(key);
    for (const [name, inner] of Object.entries(value)) walk(inner, `${key}.${name}`);
  };
  walk(document, '');
  return keys;
}

function compare(english, own, place, faults) {
  const wanted = shapeOf(english);
  const found = shapeOf(own);
  const at = wanted.findIndex((key, index) => key !== found[index]);
  if (at >= 0) faults.push(`${place}: expected ${wanted[at]}, found ${found[at] ?? 'nothing'}`);
  else if (found.length > wanted.length) faults.push(`${place}: ${found[wanted.length]} is not in English`);
}

export function check(root = CATALOGUE) {
  const faults = [];
  const namespaces = namespacesOf(root, SOURCE);
  const source = new Map(namespaces.map((name) => [name, readJson(root, SOURCE, `${name}.json`)]));
  const english = new Map(
    [...source].map(([name, document]) => [name, textsOf(document, `en/${name}`, faults)]),
  );

  for (const locale of localesOf(root).filter((code) => code !== SOURCE)) {
    const own = namespacesOf(root, locale);
    if (own.join() !== namespaces.join()) {
      faults.push(`${locale}: other namespaces than English`);
      continue;
    }
    const same = new Map();
    for (const namespace of namespaces) {
      const place = `${locale}/${namespace}`;
      const document = readJson(root, locale, `${namespace}.json`);
      compare(source.get(namespace), document, place, faults);
      for (const [key, text] of textsOf(document, place, faults)) {
        const original = english.get(namespace).get(key);
        if (original === undefined) continue;
        if (placeholdersOf(original) !== placeholdersOf(text)) {
          faults.push(
            `${place}.${key}: placeholders ${placeholdersOf(text) || 'none'} for ${placeholdersOf(original) || 'none'}`,
          );
        }
        if (original === text) same.set(namespace, [...(same.get(namespace) ?? []), key]);
      }
    }
    faults.push(...bookkeepingFaults(root, locale, same));
  }
  return faults;
}

function bookkeepingFaults(root, locale, same) {
  if (!readdirSync(join(root, locale)).includes(BOOKKEEPING)) return [`${locale}: no ${BOOKKEEPING}`];
  const book = readJson(root, locale, BOOKKEEPING);
  const total = [...same.values()].reduce((sum, keys) => sum + keys.length, 0);
  const isTrue =
    book.locale === locale &&
    book.total === total &&
    JSON.stringify(book.namespaces) === JSON.stringify(Object.fromEntries(same));
  return isTrue ? [] : [`${locale}/${BOOKKEEPING}: out of date, run \`npm run catalogue\``];
}
