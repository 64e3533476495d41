import { BOOKKEEPING, CATALOGUE, localesOf, namespacesOf, readJson, SOURCE, writeJson } from './tree.mjs';

const README =
  'The keys listed here still show the English text in this locale. Translate them in the namespace file of the same name, then run `npm run catalogue` again: it brings this file up to date.';

const isGroup = (value) => typeof value === 'object' && value !== null && !Array.isArray(value);
const isList = (value) => Array.isArray(value) && value.length > 0;
const isText = (value) => typeof value === 'string' && value !== '';

/** The English tree, filled with what the locale already has. A translated list stays whole, however long. */
export function fitted(english, own) {
  if (isText(english)) return isText(own) ? own : english;
  if (Array.isArray(english)) {
    if (!isList(own)) return english;
    return isText(english[0])
      ? own.every(isText)
        ? own
        : english
      : own.length === english.length
        ? english.map((record, index) => fitted(record, own[index]))
        : english;
  }
  const source = isGroup(own) ? own : {};
  return Object.fromEntries(
    Object.entries(english).map(([key, value]) => [
      key,
      fitted(value, Object.hasOwn(source, key) ? source[key] : undefined),
    ]),
  );
}

/** Keys of the texts that read as English, in file order. */
export function untranslated(english, own, path = []) {
  if (isText(english)) return english === own ? [path.join('.')] : [];
  return Object.keys(english).flatMap((key) => untranslated(english[key], own?.[key], [...path, key]));
}

export function synchronise(root = CATALOGUE) {
  const changed = [];
  const namespaces = namespacesOf(root, SOURCE);
  for (const locale of localesOf(root).filter((code) => code !== SOURCE)) {
    const known = new Set(namespacesOf(root, locale));
    const pending = {};
    for (const namespace of namespaces) {
      const english = readJson(root, SOURCE, `${namespace}.json`);
      const own = fitted(english, known.has(namespace) ? readJson(root, locale, `${namespace}.json`) : {});
      if (writeJson(own, root, locale, `${namespace}.json`)) changed.push(`${locale}/${namespace}`);
      const keys = untranslated(english, own);
      if (keys.length > 0) pending[namespace] = keys;
    }
    const total = Object.values(pending).reduce((sum, keys) => sum + keys.length, 0);
    const bookkeeping = { _readme: README, locale, total, namespaces: pending };
    if (writeJson(bookkeeping, root, locale, BOOKKEEPING)) changed.push(`${locale}/${BOOKKEEPING}`);
  }
  return changed;
}
