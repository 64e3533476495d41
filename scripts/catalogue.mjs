import { writeFileSync } from 'node:fs';
import { planCatalogue } from './catalogue/planCatalogue.mjs';
import { InvalidFileError, CATALOGUE_FOLDER, listLocales, SOURCE_LOCALE } from './catalogue/catalogueFiles.mjs';
import { readCommandLine } from './readCommandLine.mjs';

const USAGE = `npm run catalogue                             brings every locale to the English texts
npm run catalogue -- pt                       the same, and lists all that is to do in Portuguese
npm run catalogue -- pt --approve login.title these translations (a text, a group or a whole namespace) fit as they
                                              stand: the same word as in English, or still right after English changed
npm run catalogue -- --check                  only says whether all is well

It names slips too: a lost number, another button's name, foreign quotation marks. One that is none, because the
language says it so, goes into the locale's _exceptions.json: { "<key>": "<why>" }.`;

const TRANSLATION_HELP = `
Write each translation over the text in ${CATALOGUE_FOLDER}/<language>/, in the file that its key begins with: login.title is
"title" in login.json. Then run this again. Where a text is right as it stands, approve it: see --help.`;

/** How many texts of each language are listed if no language is given. */
const MAX_LISTED = 5;

function updateCatalogue() {
  const { values, positionals } = readCommandLine(USAGE, {
    check: { type: 'boolean' },
    approve: { type: 'boolean' },
  });
  const [locale, ...keys] = positionals;
  const isUnknown = locale !== undefined && (locale === SOURCE_LOCALE || !listLocales(CATALOGUE_FOLDER).includes(locale));
  if (isUnknown || Boolean(values.approve) !== keys.length > 0) {
    console.error(USAGE);
    return false;
  }

  const { faults, writes, reports } = planCatalogue(CATALOGUE_FOLDER, { locale, keys });
  for (const fault of faults) console.error(fault);
  if (values.check) {
    if (writes.size > 0) {
      console.error(`Out of date, run \`npm run catalogue\`: ${[...writes.keys()].join(', ')}`);
    }
    return faults.length + writes.size === 0;
  }
  for (const { file, text } of writes.values()) writeFileSync(file, text);
  console.log(
    writes.size > 0 ? `Brought up to date: ${[...writes.keys()].join(', ')}` : 'Nothing to bring up to date.',
  );
  const shownReports = reports.filter((each) => !locale || each.locale === locale);
  for (const report of shownReports) {
    const { untranslated, outdated } = report;
    const maxListed = locale ? undefined : MAX_LISTED;
    console.log(
      `${report.locale}: ${untranslated.length} texts to translate, ${outdated.length} whose English has changed`,
    );
    for (const { key, english } of untranslated.slice(0, maxListed)) console.log(`  ${key}: “${english}”`);
    for (const { key, english, own } of outdated.slice(0, maxListed)) {
      console.log(`  ${key}: “${own}” for “${english}”`);
    }
  }
  if (shownReports.some(({ untranslated, outdated }) => untranslated.length + outdated.length > 0)) {
    console.log(TRANSLATION_HELP);
  }
  return faults.length === 0;
}

try {
  if (!updateCatalogue()) process.exitCode = 1;
} catch (error) {
  console.error(error instanceof InvalidFileError ? error.message : error);
  process.exitCode = 1;
}
