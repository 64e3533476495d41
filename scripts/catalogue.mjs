import { existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { planTranslationUpdate } from './catalogue/planTranslationUpdate.mjs';
import { readLanguages } from './catalogue/readLanguages.mjs';
import { InvalidFileError, TRANSLATIONS_FOLDER, SOURCE_LOCALE } from './catalogue/translationFiles.mjs';
import { checkWidgetTexts } from './catalogue/widgetTexts.mjs';
import { readCommandLine } from './readCommandLine.mjs';

const USAGE = `npm run catalogue                              updates all languages after English texts have changed
npm run catalogue -- pt                        the same, and lists everything to translate into Portuguese
npm run catalogue -- pt --approve login.title  accepts this translation as it is, because it is the same word in both
                                               languages, or still right after the English text has changed. You can
                                               also name a group of texts, or a whole namespace such as "login"
npm run catalogue -- pt --withdraw login.title deletes this translation: the English text is shown again
npm run catalogue -- --check                   only checks whether everything is up to date

The command also reports probable mistakes, such as a missing number or the quotation marks of another language. If the
text is correct nevertheless, add it to the language's _exceptions.json: { "<key>": "<reason>" }.`;

const TRANSLATION_HELP = `
To translate a text, replace it in ${TRANSLATIONS_FOLDER}/<language>/. The first part of its key is the name of the file:
login.title is "title" in login.json. Then run this command again. If a text is already right, approve it: see --help.`;

/** How many texts of each language are listed if no language is given. */
const MAX_LISTED = 5;

async function updateCatalogue() {
  const { values, positionals } = readCommandLine(USAGE, {
    check: { type: 'boolean' },
    approve: { type: 'boolean' },
    withdraw: { type: 'boolean' },
  });
  const [locale, ...keys] = positionals;
  const languages = await readLanguages();
  const translatedLocales = Object.keys(languages).filter((code) => code !== SOURCE_LOCALE);
  const isUnknown = locale !== undefined && !translatedLocales.includes(locale);
  const editCount = [values.approve, values.withdraw].filter(Boolean).length;
  if (isUnknown || editCount !== (keys.length > 0 ? 1 : 0)) {
    console.error(USAGE);
    return false;
  }

  const { problems, changedFiles, localeReports } = planTranslationUpdate(TRANSLATIONS_FOLDER, languages, {
    locale,
    [values.withdraw ? 'withdrawn' : 'approved']: keys,
  });
  const widgetTexts = checkWidgetTexts(languages);
  problems.push(...widgetTexts.problems);
  for (const { file } of widgetTexts.reports) {
    if (!existsSync(file)) changedFiles.set(file, { file, text: '{}\n' });
  }
  for (const code of translatedLocales) {
    const readme = join(TRANSLATIONS_FOLDER, code, 'README.md');
    if (!existsSync(readme)) {
      problems.push(
        `${readme} is missing. Describe how to address the streamer, and how to translate terms that recur`,
      );
    }
  }
  for (const problem of problems) console.error(problem);
  if (values.check) {
    if (changedFiles.size > 0) {
      console.error(
        `These files are out of date. Run \`npm run catalogue\`: ${[...changedFiles.keys()].join(', ')}`,
      );
    }
    return problems.length + changedFiles.size === 0;
  }
  for (const { file, text } of changedFiles.values()) {
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, text);
  }
  console.log(
    changedFiles.size > 0 ? `Updated: ${[...changedFiles.keys()].join(', ')}` : 'All files are up to date.',
  );
  const shownReports = localeReports.filter((each) => !locale || each.locale === locale);
  const maxListed = locale ? undefined : MAX_LISTED;
  for (const { locale: code, untranslated, outdated, restored } of shownReports) {
    console.log(
      `${code}: ${untranslated.length} texts to translate, ${outdated.length} translations to check because the English text has changed`,
    );
    for (const { key, english } of untranslated.slice(0, maxListed)) console.log(`  ${key}: “${english}”`);
    for (const { key, english, translation } of outdated.slice(0, maxListed)) {
      console.log(`  ${key}: “${translation}” for “${english}”`);
    }
    if (restored.length > 0) {
      console.log(
        `${code}: ${restored.length} translations restored, because they were missing in the files. To delete a translation, run \`npm run catalogue -- ${code} --withdraw ${restored[0]}\``,
      );
    }
    const { file, untranslated: widgetTextsToTranslate } = widgetTexts.reports.find(
      (each) => each.locale === code,
    );
    if (widgetTextsToTranslate.length > 0) {
      console.log(`${code}: ${widgetTextsToTranslate.length} texts of widgets to translate, in ${file}`);
      for (const { key, english } of widgetTextsToTranslate.slice(0, maxListed))
        console.log(`  "${key}": “${english}”`);
    }
  }
  if (shownReports.some(({ untranslated, outdated }) => untranslated.length + outdated.length > 0)) {
    console.log(TRANSLATION_HELP);
  }
  return problems.length === 0;
}

try {
  if (!(await updateCatalogue())) process.exitCode = 1;
} catch (error) {
  console.error(error instanceof InvalidFileError ? error.message : error);
  process.exitCode = 1;
}
