import { writeFileSync } from 'node:fs';
import { planCatalogue } from './catalogue/plan.mjs';
import { BrokenFile, CATALOGUE, localesOf, SOURCE } from './catalogue/tree.mjs';
import { readCommandLine } from './commandLine.mjs';

const USAGE = `npm run catalogue                             brings every locale to the English texts
npm run catalogue -- pt                       the same, and lists all that is to do in Portuguese
npm run catalogue -- pt --approve login.title these translations (a text, a group or a whole namespace) fit as they
                                              stand: the same word as in English, or still right after English changed
npm run catalogue -- --check                  only says whether all is well

It names slips too: a lost number, another button's name, foreign quotation marks. One that is none, because the
language says it so, goes into the locale's _exceptions.json: { "<key>": "<why>" }.`;

const WHERE = `
Write each translation over the text in ${CATALOGUE}/<language>/, in the file that its key begins with: login.title is
"title" in login.json. Then run this again. Where a text is right as it stands, approve it: see --help.`;

/** Among all locales, only the first few of each are named. */
const FEW = 5;

function run() {
  const { values, positionals } = readCommandLine(USAGE, {
    check: { type: 'boolean' },
    approve: { type: 'boolean' },
  });
  const [locale, ...keys] = positionals;
  const isUnknown = locale !== undefined && (locale === SOURCE || !localesOf(CATALOGUE).includes(locale));
  if (isUnknown || Boolean(values.approve) !== keys.length > 0) {
    console.error(USAGE);
    return false;
  }

  const { faults, writes, reports } = planCatalogue(CATALOGUE, { locale, keys });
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
    const shown = locale ? undefined : FEW;
    console.log(
      `${report.locale}: ${untranslated.length} texts to translate, ${outdated.length} whose English has changed`,
    );
    for (const { key, english } of untranslated.slice(0, shown)) console.log(`  ${key}: “${english}”`);
    for (const { key, english, own } of outdated.slice(0, shown)) {
      console.log(`  ${key}: “${own}” for “${english}”`);
    }
  }
  if (shownReports.some(({ untranslated, outdated }) => untranslated.length + outdated.length > 0)) {
    console.log(WHERE);
  }
  return faults.length === 0;
}

try {
  if (!run()) process.exitCode = 1;
} catch (error) {
  console.error(error instanceof BrokenFile ? error.message : error);
  process.exitCode = 1;
}
