import { runnerImport } from 'vite';
import { InvalidFileError } from './translationFiles.mjs';

const LANGUAGES_FILE = 'src/shared/languages.ts';

/** Returns the record of each language, by its code. */
export async function readLanguages() {
  const { module } = await runnerImport(`./${LANGUAGES_FILE}`, { configFile: false, logLevel: 'error' });
  const codes = Object.keys(module.LANGUAGES).filter((code) => !module.LANGUAGES[code].quotes);
  // The type checker reports this, too, but this command is usually run first.
  if (codes.length > 0)
    throw new InvalidFileError(`${LANGUAGES_FILE}: \`quotes\` is missing for ${codes.join(', ')}`);
  return module.LANGUAGES;
}
