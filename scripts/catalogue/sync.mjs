import { BOOKKEEPING, CATALOGUE, localesOf, namespacesOf, readJson, SOURCE, writeJson } from './tree.mjs';

const README =
  'The keys listed here still show the English text in this locale. Translate them in the namespace file of the same name, then run `npm run catalogue` again: it brings this file up to date.';

const isGroup = (value) => typeof value === 'object' && value !== null && !Array.isArray(value);
const isList = (value) => Array.isArray(value) && value.length > 0;
const isText = (value) => typeof value === 'string' && value !== '';

const isSame = (one, other) => JSON.stringify(one) === JSON.stringify(other);

/**
 * The English tree, filled with what the locale already has. A translated list stays whole, however long.
 * `before` is the English of the last commit: a text that still says that was never translated, and follows.
 */
function fitted(english, own, before) {
  if (isText(english)) return isText(own) && own !== before ? own : english;
  if (Array.isArray(english)) {
    if (!isList(own) || isSame(own, before)) return english;
    if (isText(english[0])) return own.every(isText) ? own : english;
    return own.length === english.length
      ? english.map((record, index) => fitted(record, own[index], before?.[index]))
      : english;
  }
  const ownOf = (group, key) => (isGroup(group) && Object.hasOwn(group, key) ? group[key] : undefined);
  return Object.fromEntries(
    Object.entries(english).map(([key, value]) => [key, fitted(value, ownOf(own, key), ownOf(before, key))]),
  );
}

/** Keys of the texts that read as English, in file order. */
export function untranslated(english, own, path = []) {
  if (isText(english)) return english === own ? [path.join('.')] : [];
  return Object.keys(english).flatMap((key) => untranslated(english[key], own?.[key], [...path, key]));
}

/** `englishBefore` answers a namespace's English document as it was when the locales were last brought up to date. */
export function synchronise(root = CATALOGUE, englishBefore = () => undefined) {
  const changed = [];
  const namespaces = namespacesOf(root, SOURCE);
  for (const locale of localesOf(root).filter((code) => code !== SOURCE)) {
    const known = new Set(namespacesOf(root, locale));
    const pending = {};
    for (const namespace of namespaces) {
      const english = readJson(root, SOURCE, `${namespace}.json`);
      const found = known.has(namespace) ? readJson(root, locale, `${namespace}.json`) : {};
      const own = fitted(english, found, englishBefore(namespace));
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
