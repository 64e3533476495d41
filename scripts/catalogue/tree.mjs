import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

export const CATALOGUE = 'src/renderer/src/i18n';
export const SOURCE = 'en';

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

/** What the one who edits the texts has to put right: its message says all there is to know. */
export class BrokenFile extends Error {}

export const readText = (...path) => {
  try {
    return readFileSync(join(...path), 'utf8');
  } catch (error) {
    if (error.code === 'ENOENT') return undefined;
    throw error;
  }
};

export function parseJson(text, ...path) {
  try {
    return JSON.parse(text);
  } catch (error) {
    throw new BrokenFile(`${join(...path)} is not valid JSON: ${error.message}`, { cause: error });
  }
}

/**
 * For a locale's texts, of which git puts the lines of two branches together (see .gitattributes): that can leave out
 * a comma, or leave one too many. Line ends stand only between texts, never in them.
 */
export function parseMerged(text, ...path) {
  try {
    return JSON.parse(text);
  } catch {
    const mended = text.replaceAll(/(["}\]])(\s*\n\s*["{[])/g, '$1,$2').replaceAll(/,(\s*\n\s*[}\]])/g, '$1');
    try {
      return JSON.parse(mended);
    } catch {
      // The fault that the file shows is the one to name.
      return parseJson(text, ...path);
    }
  }
}
