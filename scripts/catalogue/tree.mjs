import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

export const CATALOGUE = 'src/renderer/src/i18n';
export const SOURCE = 'en';
export const BOOKKEEPING = '_pending.json';

export const localesOf = (root) =>
  readdirSync(root, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map((entry) => entry.name)
    .toSorted();

export const namespacesOf = (root, locale) =>
  readdirSync(join(root, locale))
    .filter((name) => name.endsWith('.json') && !name.startsWith('_'))
    .map((name) => name.slice(0, -'.json'.length))
    .toSorted();

export const readJson = (...path) => JSON.parse(readFileSync(join(...path), 'utf8'));

/** Leaves a file that says the same already untouched. */
export function writeJson(value, ...path) {
  const text = `${JSON.stringify(value, null, 2)}\n`;
  const file = join(...path);
  let known = null;
  try {
    known = readFileSync(file, 'utf8');
  } catch {
    // A new file.
  }
  if (known !== text) writeFileSync(file, text);
  return known !== text;
}
