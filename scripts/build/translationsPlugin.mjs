import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const MODULE_ID = 'virtual:catalogue';

const listFolders = (root) =>
  readdirSync(root, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map((entry) => entry.name);

/**
 * The groups in each namespace that contain the texts of single games. They make up most of all texts, and
 * the launcher's first frame needs none of them.
 */
const GAME_GROUPS = { actions: ['games', 'animations'], store: ['games'] };

/**
 * Reads a locale's namespaces and returns each as a JSON text: either only the texts of single games, or only
 * all others. Files that begin with "_" are the translators' records and are skipped.
 */
function readNamespaces(root, locale, hasGameTexts) {
  const names = readdirSync(join(root, locale))
    .filter((name) => name.endsWith('.json') && !name.startsWith('_'))
    .map((name) => name.slice(0, -'.json'.length))
    .toSorted();
  const namespaces = names.flatMap((name) => {
    const document = JSON.parse(readFileSync(join(root, locale, `${name}.json`), 'utf8'));
    const groups = Object.entries(document).filter(
      ([group]) => (GAME_GROUPS[name] ?? []).includes(group) === hasGameTexts,
    );
    return hasGameTexts && groups.length === 0 ? [] : [[name, JSON.stringify(Object.fromEntries(groups))]];
  });
  return Object.fromEntries(namespaces);
}

/**
 * Bundles the texts of each locale as two scripts. The first script contains the texts that the launcher page
 * needs at its start. Its function `games` loads the second one, with the texts of single games. Each
 * namespace is a JSON text inside a string: browsers read a long string much faster than an object, and parse
 * it only when a page needs it.
 */
export const translationsPlugin = (root = 'src/renderer/src/i18n') => ({
  name: 'catalogue',
  resolveId: (id) => (id.startsWith(MODULE_ID) ? `\0${id}` : undefined),
  load(id) {
    if (!id.startsWith(`\0${MODULE_ID}`)) return undefined;
    const [, locale, hasGameTexts] = id.slice(MODULE_ID.length + 1).split('/');
    if (locale) {
      const script = `export default ${JSON.stringify(readNamespaces(root, locale, Boolean(hasGameTexts)))};`;
      return hasGameTexts
        ? script
        : `${script} export const games = () => import('${MODULE_ID}/${locale}/games');`;
    }
    const scripts = listFolders(root).map(
      (name) => `${JSON.stringify(name)}: () => import('${MODULE_ID}/${name}')`,
    );
    return `export const CATALOGUE_SCRIPTS = { ${scripts.join(', ')} };`;
  },
});
