import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const MODULE = 'virtual:catalogue';

const foldersOf = (root) =>
  readdirSync(root, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map((entry) => entry.name);

/** One locale's namespaces, each as JSON text. Files that begin with "_" are the translators' bookkeeping. */
function documentsOf(root, locale) {
  const names = readdirSync(join(root, locale))
    .filter((name) => name.endsWith('.json') && !name.startsWith('_'))
    .toSorted();
  const documents = names.map((name) => [
    name.slice(0, -'.json'.length),
    JSON.stringify(JSON.parse(readFileSync(join(root, locale, name), 'utf8'))),
  ]);
  return Object.fromEntries(documents);
}

/**
 * Every locale becomes a script of its own that holds each namespace as a JSON string: a browser reads a long
 * string much faster than the same texts written as code, and parses it only when a page asks for it.
 */
export const cataloguePlugin = (root = 'src/renderer/src/i18n') => ({
  name: 'catalogue',
  resolveId: (id) => (id.startsWith(MODULE) ? `\0${id}` : undefined),
  load(id) {
    if (!id.startsWith(`\0${MODULE}`)) return undefined;
    const locale = id.slice(MODULE.length + 2);
    if (locale) return `export default ${JSON.stringify(documentsOf(root, locale))};`;
    const scripts = foldersOf(root).map(
      (name) => `${JSON.stringify(name)}: () => import('${MODULE}/${name}')`,
    );
    return `export const CATALOGUE_SCRIPTS = { ${scripts.join(', ')} };`;
  },
});
