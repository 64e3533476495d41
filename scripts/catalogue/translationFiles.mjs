import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

export const TRANSLATIONS_FOLDER = 'src/renderer/src/i18n';
export const SOURCE_LOCALE = 'en';

export const listLocales = (root) =>
  readdirSync(root, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map((entry) => entry.name)
    .toSorted();

export const listNamespaces = (root, locale) =>
  readdirSync(join(root, locale))
    .filter((name) => name.endsWith('.json') && !name.startsWith('_'))
    .map((name) => name.slice(0, -'.json'.length))
    .toSorted();

/** A file contains a mistake that the user must correct. Print only the message, without the stack. */
export class InvalidFileError extends Error {}

export const readFileIfExists = (...path) => {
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
    throw new InvalidFileError(`${join(...path)} is not valid JSON: ${error.message}`, { cause: error });
  }
}

/**
 * Parses a file with a locale's texts. If two branches have changed it, git keeps the lines of both (see
 * `.gitattributes`). Then a comma can be missing or superfluous, and is corrected here. Line breaks only
 * occur between the texts, never inside them.
 */
export function parseJsonAndFixCommas(text, ...path) {
  try {
    return JSON.parse(text);
  } catch {
    const correctedText = text
      .replaceAll(/(["}\]])(\s*\n\s*["{[])/g, '$1,$2')
      .replaceAll(/,(\s*\n\s*[}\]])/g, '$1');
    try {
      return JSON.parse(correctedText);
    } catch {
      // Report the error in the original file, not in the corrected text.
      return parseJson(text, ...path);
    }
  }
}
