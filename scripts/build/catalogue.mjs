import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const MODULE = 'virtual:catalogue';

const foldersOf = (root) =>
  readdirSync(root, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map((entry) => entry.name);

/** By namespace, the groups that tell of single games: most of all letters, and no first frame shows them. */
const GAME_GROUPS = { actions: ['games', 'animations'], store: ['games'] };

/**
 * One locale's namespaces, each as JSON text, with the texts of single games or with nothing else. Files that begin
 * with "_" are the translators' bookkeeping.
 */
function documentsOf(root, locale, ofGames) {
  const names = readdirSync(join(root, locale))
    .filter((name) => name.endsWith('.json') && !name.startsWith('_'))
    .map((name) => name.slice(0, -'.json'.length))
    .toSorted();
  const documents = names.flatMap((name) => {
    const document = JSON.parse(readFileSync(join(root, locale, `${name}.json`), 'utf8'));
    const groups = Object.entries(document).filter(
      ([group]) => (GAME_GROUPS[name] ?? []).includes(group) === ofGames,
    );
    return ofGames && groups.length === 0 ? [] : [[name, JSON.stringify(Object.fromEntries(groups))]];
  });
  return Object.fromEntries(documents);
}

/**
 * Every locale becomes two scripts that hold each namespace as a JSON string: a browser reads a long string much
 * faster than the same texts written as code, and parses it only when a page asks for it. The second script, which
 * the first one names, tells of single games.
 */
export const cataloguePlugin = (root = 'src/renderer/src/i18n') => ({
  name: 'catalogue',
  resolveId: (id) => (id.startsWith(MODULE) ? `\0${id}` : undefined),
  load(id) {
    if (!id.startsWith(`\0${MODULE}`)) return undefined;
    const [, locale, ofGames] = id.slice(MODULE.length + 1).split('/');
    if (locale) {
      const documents = `export default ${JSON.stringify(documentsOf(root, locale, Boolean(ofGames)))};`;
      return ofGames
        ? documents
        : `${documents} export const games = () => import('${MODULE}/${locale}/games');`;
    }
    const scripts = foldersOf(root).map(
      (name) => `${JSON.stringify(name)}: () => import('${MODULE}/${name}')`,
    );
    return `export const CATALOGUE_SCRIPTS = { ${scripts.join(', ')} };`;
  },
});
