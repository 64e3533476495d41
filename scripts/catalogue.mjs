import { writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { planCatalogue } from './catalogue/plan.mjs';
import { BrokenFile, CATALOGUE, localesOf, SOURCE } from './catalogue/tree.mjs';

const USAGE = `npm run catalogue                             brings every locale to the English texts
npm run catalogue -- pt                       the same, and lists all that is to do in Portuguese
npm run catalogue -- pt --approve login.title these translations (a text, a group or a whole namespace) fit as they
                                              stand: the same word as in English, or still right after English changed
npm run catalogue -- --check                  only says whether all is well

It names slips too: a lost number, another button's name, foreign quotation marks. One that is none, because the
language says it so, goes into the locale's _exceptions.json: { "<key>": "<why>" }.`;

/** Among all locales, only the first few of each are named. */
const FEW = 5;

function run() {
  const { values, positionals } = parseArgs({
    allowPositionals: true,
    options: { check: { type: 'boolean' }, approve: { type: 'boolean' }, help: { type: 'boolean' } },
  });
  const [locale, ...keys] = positionals;
  const isUnknown = locale !== undefined && (locale === SOURCE || !localesOf(CATALOGUE).includes(locale));
  if (values.help || isUnknown || Boolean(values.approve) !== keys.length > 0) {
    console.log(USAGE);
    return values.help === true;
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
  for (const report of reports.filter((each) => !locale || each.locale === locale)) {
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
  return faults.length === 0;
}

try {
  if (!run()) process.exitCode = 1;
} catch (error) {
  console.error(error instanceof BrokenFile ? error.message : error);
  process.exitCode = 1;
}
