/*
 * Runs the planner on a temporary folder of small JSON texts and checks the problems, key lists
 * and file contents that come out. A test edits a locale's file with `write`, then calls
 * `planUpdate`, which leaves the disk alone, or `updateTranslations`, which also writes the
 * planned files. Each such run leaves files that the next one reads, so the order of edits and
 * runs is part of what a test checks. The later tests repeat this across git branches and with
 * single pairs of English and translated texts.
 */
import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { LANGUAGES } from '../../src/shared/languages.ts';
import { planTranslationUpdate } from './planTranslationUpdate.mjs';

/**
 * Set anew before each test. The folder `texts` lies one level below the temporary directory, so
 * `dirname(root)` can serve as a git repository and be deleted as a whole.
 */
let root = '';
beforeEach(() => {
  root = join(mkdtempSync(join(tmpdir(), 'catalogue-')), 'texts');
  write({ ok: 'OK', title: 'Sign in', count: '{n} gifts', lines: ['one', 'two'] }, 'en');
  // `planUpdate` leaves out languages without a folder, so German needs a file before the first
  // run. The real translations follow in a second step, as a translator would add them.
  write({}, 'de');
  updateTranslations();
  // `ok` is the same as in English, so `login.ok` counts as untranslated in many tests below. The
  // third item in `lines` is deliberate: a list may be longer than the English one.
  write({ ok: 'OK', title: 'Anmelden', count: '{n} Geschenke', lines: ['eins', 'zwei', 'drei'] }, 'de');
  updateTranslations();
});
afterEach(() => rmSync(dirname(root), { recursive: true, force: true }));

type Document = Record<string, unknown>;
const fileOf = (locale: string) => join(root, locale, 'login.json');
const read = (locale: string) => JSON.parse(readFileSync(fileOf(locale), 'utf8')) as Document;
/**
 * Replaces the whole file, so keys left out of `value` are gone; spread `read(locale)` to keep
 * them. A string is written as it is, which allows invalid JSON.
 */
const write = (value: Document | string, locale: string) => {
  mkdirSync(dirname(fileOf(locale)), { recursive: true });
  writeFileSync(fileOf(locale), typeof value === 'string' ? value : JSON.stringify(value, null, 2));
};
const planUpdate = (named = {}) => {
  // Without this filter, the plan would also contain new files for the languages that have no
  // folder here.
  const languages = Object.entries(LANGUAGES).filter(([code]) => existsSync(join(root, code)));
  return planTranslationUpdate(root, Object.fromEntries(languages), { locale: 'de', ...named });
};
/**
 * Does the same as `npm run catalogue -- de`. Returns what it reports about German. `named` contains the keys
 * that the user has approved or withdrawn.
 */
const updateTranslations = (named: { approved?: string[]; withdrawn?: string[] } = {}) => {
  const { problems, changedFiles, localeReports } = planUpdate(named);
  // Creates no folders. That is enough because `planUpdate` passes only languages whose folder
  // exists.
  for (const { file, text } of changedFiles.values()) writeFileSync(file, text);
  const [german] = localeReports;
  const keysOf = (texts: { key: string }[] = []) => texts.map(({ key }) => key);
  return { problems, untranslated: keysOf(german?.untranslated), outdated: keysOf(german?.outdated) };
};
/**
 * Leaves out `untranslated`, because `login.ok` is usually in that list and each test must state
 * it.
 */
const nothingToDo = { problems: [], outdated: [] };

test('a missing translation is restored, an unknown key is removed, and a second run changes nothing', () => {
  // Covers four cases at once: `ok` and `count` are missing, `stray` is unknown, `title` has the
  // wrong type, and `lines` has a valid change that must survive.
  write({ stray: 'weg damit', lines: ['eins', 'zwei', 'vier'], title: 3 }, 'de');
  expect(updateTranslations()).toEqual({ ...nothingToDo, untranslated: ['login.ok'] });
  // Compares entries instead of objects, because `toEqual` ignores the order of keys. The file
  // must have the order of the English one.
  expect(Object.entries(read('de'))).toEqual(
    Object.entries({
      ok: 'OK',
      title: 'Anmelden',
      count: '{n} Geschenke',
      lines: ['eins', 'zwei', 'vier'],
    }),
  );
  expect(JSON.parse(readFileSync(join(root, 'de/_pending.json'), 'utf8'))).toMatchObject({
    locale: 'de',
    total: 1,
    namespaces: { login: ['ok'] },
  });
  expect(planUpdate().changedFiles.size).toBe(0);
});

test('when an English text changes, languages without a translation show the new text, and existing translations are reported', () => {
  // The two changed texts take different paths: German `ok` was still the English text and follows
  // to “Fine”, while `title` has a translation, which stays and becomes outdated.
  write({ ...read('en'), ok: 'Fine', title: 'Welcome back' }, 'en');
  const reworded = { ...nothingToDo, untranslated: ['login.ok'], outdated: ['login.title'] };
  expect(updateTranslations()).toEqual(reworded);
  expect(read('de')).toMatchObject({ ok: 'Fine', title: 'Anmelden' });
  // `login.title` is reported as outdated until somebody changes or approves its translation.
  expect(updateTranslations()).toEqual(reworded);
  write({ ...read('de'), title: 'Willkommen zurück' }, 'de');
  expect(updateTranslations()).toEqual({ ...nothingToDo, untranslated: ['login.ok'] });
});

test('an approved translation isn’t reported again until its English text changes', () => {
  write({ ...read('en'), title: 'Log in' }, 'en');
  // `login` approves the whole group. This includes `ok`, whose German text equals the English
  // one, so it no longer counts as untranslated.
  expect(updateTranslations({ approved: ['login'] })).toEqual({ ...nothingToDo, untranslated: [] });
  expect(updateTranslations()).toEqual({ ...nothingToDo, untranslated: [] });
  // Ends the approval of `ok` only. `title` keeps its approval, since its English text is still
  // “Log in”.
  write({ ...read('en'), ok: 'Fine' }, 'en');
  expect(updateTranslations()).toEqual({ ...nothingToDo, untranslated: ['login.ok'] });
  expect(read('de')).toMatchObject({ ok: 'Fine', title: 'Anmelden' });
});

test('a translation that is missing in the file is restored and reported, but stays deleted once it is withdrawn', () => {
  // A translation that is replaced by the English text counts as missing, too.
  write({ ...read('de'), title: 'Sign in' }, 'de');
  // Must come before `updateTranslations`, which writes the restored text to the file, so that a
  // later plan has nothing left to restore.
  expect(planUpdate().localeReports[0]?.restored).toEqual(['login.title']);
  updateTranslations();
  expect(read('de')).toMatchObject({ title: 'Anmelden' });
  const withdrawn = { ...nothingToDo, untranslated: ['login.ok', 'login.title'] };
  expect(updateTranslations({ withdrawn: ['login.title'] })).toEqual(withdrawn);
  // The key isn't named again here, so this shows that the withdrawal outlasts the run that made
  // it.
  expect(updateTranslations()).toEqual(withdrawn);
  expect(read('de')).toMatchObject({ title: 'Sign in', count: '{n} Geschenke' });
  expect(updateTranslations({ withdrawn: ['login.titel'] }).problems).toEqual([
    'login.titel: there is no text or group with this key',
  ]);
});

test('for a new language, all files are created in English, and a folder of an unknown language is reported', () => {
  const { en, ca } = LANGUAGES;
  // Calls the planner directly, because `planUpdate` would drop `ca`, which has no folder. German
  // is left out of the languages on purpose, so its existing folder is unknown.
  const { problems, changedFiles } = planTranslationUpdate(root, { en, ca });
  expect(JSON.parse(changedFiles.get('ca/login.json')?.text ?? '')).toEqual(read('en'));
  expect(problems).toEqual([`${join(root, 'de')}: src/shared/languages.ts doesn't have this language`]);
});

test('a translation is removed if the English text gets other placeholders, and reported if its own placeholders are wrong', () => {
  write({ ...read('en'), count: '{n} gifts from {name}' }, 'en');
  expect(updateTranslations()).toEqual({ ...nothingToDo, untranslated: ['login.ok', 'login.count'] });
  // Puts the old translation back by hand. It lacks `{name}`, and this time it is reported as a
  // problem.
  write({ ...read('de'), count: '{n} Geschenke' }, 'de');
  expect(updateTranslations().problems).toEqual([
    'de/login.count: the placeholders differ from “{n} gifts from {name}”',
  ]);
});

test.each([
  ['an empty text', { a: '' }, 'en/login.a: an empty text'],
  ['a number', { a: { b: 1 } }, 'en/login.a.b: neither a text nor a group'],
  ['a dot in a name', { 'a.b': 'one' }, 'en/login: the name "a.b" contains a dot'],
])('in the English texts, %s is reported', (_, english, problem) => {
  write(english, 'en');
  // The list must have exactly one entry, so a mistake in English may not cause further problems
  // for German.
  expect(planUpdate().problems).toEqual([problem]);
});

test('the error for a file with invalid JSON names the file', () => {
  // The comma is missing within a line. `parseJsonAndFixCommas` adds commas only at line breaks,
  // so it can't repair this text.
  write('{ "ok": "OK" "title" }', 'de');
  expect(() => planUpdate()).toThrow(`${fileOf('de')} is not valid JSON`);
});

/**
 * The name and email let commits work on a computer without a git configuration. Paths in git's
 * output start with `texts/`, because it runs in the parent folder. A failing command throws.
 */
const git = (...args: string[]) =>
  execFileSync('git', ['-c', 'user.name=Mia', '-c', 'user.email=mia@example.com', ...args], {
    cwd: dirname(root),
    stdio: 'pipe',
  });
/** Git may be missing if the project was downloaded as an archive. */
const testWithGit = test.skipIf(spawnSync('git', ['--version']).status !== 0);
/**
 * `git` returns a buffer, which is truthy even when empty, so the commit follows whenever `add`
 * succeeds.
 */
const commit = () => git('add', '.') && git('commit', '-qm', 'texts');
const createRepository = () => {
  // The project's own merge rules are tested, not a copy. Their paths lose the folder prefix
  // because the file now lies in the texts folder itself.
  const rules = readFileSync('.gitattributes', 'utf8').replaceAll('src/renderer/src/i18n/', '');
  writeFileSync(join(root, '.gitattributes'), rules);
  git('init', '-qb', 'main');
  commit();
};

testWithGit(
  'when two branches add texts in the same place, only the English file has a merge conflict',
  () => {
    createRepository();
    const before = read('en');
    git('checkout', '-qb', 'other');
    write({ ...before, theirs: 'Theirs' }, 'en');
    updateTranslations();
    commit();
    git('checkout', '-q', 'main');
    write({ ...before, ours: 'Ours', more: { a: 'More' } }, 'en');
    updateTranslations();
    commit();
    // Git exits with an error on a conflict, and `execFileSync` turns that into an exception. The
    // merge stays open, so the next line can list the unmerged files.
    expect(() => git('merge', '-q', 'other')).toThrow();
    expect(git('diff', '--name-only', '--diff-filter=U').toString().trim()).toBe('texts/en/login.json');
    // Resolves the English conflict by hand before the update. The keys expected below follow the
    // order of this object.
    write({ ...before, ours: 'Ours', more: { a: 'More' }, theirs: 'Theirs' }, 'en');
    expect(updateTranslations()).toEqual({
      ...nothingToDo,
      untranslated: ['login.ok', 'login.ours', 'login.more.a', 'login.theirs'],
    });
    expect(read('de')).toMatchObject({
      title: 'Anmelden',
      ours: 'Ours',
      more: { a: 'More' },
      theirs: 'Theirs',
    });
  },
);

testWithGit.each([
  ['main is merged into the translator’s branch', 'german', () => git('merge', '-q', 'main')],
  ['the translator’s branch is merged into main', 'main', () => git('merge', '-q', 'german')],
  ['the translator’s branch is rebased onto main', 'german', () => git('rebase', '-q', 'main')],
])('no translation is lost when many English texts have changed and %s', (_, branch, combineBranches) => {
  const english = {
    a: { one: 'One', two: 'Two', three: 'Three' },
    b: { four: 'Four' },
    c: { five: 'Five', six: 'Six' },
  };
  write(english, 'en');
  updateTranslations();
  // Both branches start from this commit, in which the German file still has the English texts.
  createRepository();
  git('checkout', '-qb', 'german');
  const german = {
    a: { one: 'Eins', two: 'Zwei', three: 'Drei' },
    b: { four: 'Vier' },
    c: { five: 'Fünf', six: 'Six' },
  };
  // `six` stays in English, so it must follow the later change to “Six!”, whereas the other four
  // are real translations.
  write(german, 'de');
  updateTranslations();
  commit();
  git('checkout', '-q', 'main');
  write(
    {
      ...english,
      a: { ...english.a, three: 'Three!' },
      b: { four: 'Four!' },
      c: { five: 'Five', six: 'Six!' },
    },
    'en',
  );
  // On main, German is still untranslated, so this run writes “Three!” and “Four!” into the German
  // file. The other branch has “Drei” and “Vier” in the same places, and these must win.
  updateTranslations();
  commit();
  git('checkout', '-q', branch);
  combineBranches();
  expect(updateTranslations()).toEqual({
    problems: [],
    untranslated: ['login.c.six'],
    outdated: ['login.a.three', 'login.b.four'],
  });
  expect(read('de')).toEqual({ ...german, c: { five: 'Fünf', six: 'Six!' } });
});

// The last column is the expected mistake, or null if the translation is right. For example, 1,000
// and 1 000 both become 1000 without separators, “нед.” passes as an abbreviation because of its
// dot, and the colon in 10:30 needs no space because a digit follows.
test.each([
  ['de', ' · gifts', '· Geschenke', 'the spaces at its start or end differ from English'],
  ['de', 'Loading…', 'Lädt...', 'use "…" instead of "..."'],
  ['de', 'after 20 minutes', 'nach 30 Minuten', 'the numbers differ from “after 20 minutes”'],
  ['fr', 'from 1,000 gifts', 'à partir de 1 000 cadeaux', null],
  ['de', 'LAST CHANCE', 'Letzte Chance', 'no word is in capitals, unlike “LAST CHANCE”'],
  ['de', '−1 win', '-1 Sieg', 'the signs differ from “−1 win”'],
  ['de', 'a {n}', '{n} und {n}', 'the placeholders differ from “a {n}”'],
  ['de', 'Press “Save now”', 'Drücke „Speichern“', '“Save now” is called „Jetzt sichern“'],
  ['de', 'Press “Save now”', 'Drücke „Jetzt sichern“', null],
  ['de', 'Say “hi”', 'Sag “hallo”', '” is a quotation mark or apostrophe of another language'],
  ['ru', '{n} gifts', '{n} подарков', 'write the number after the word, as in “Gifts: {n}”'],
  ['ru', '{n} gifts', 'Подарков: {n}', null],
  ['ru', '{n} weeks', '{n} нед.', null],
  ['fr', 'Ready?', 'On y va?', 'a no-break space (U+00A0) is missing before ! ? : ; or inside « »'],
  ['fr', 'Ready? Say “hi” at 10:30', 'On y va\u00A0? Dis «\u00A0salut\u00A0» à 10:30', null],
])('in %s, “%s” with the translation “%s” is reported as: %s', (locale, english, translation, problem) => {
  // `button` gives “Save now” a key. Only then can a quoted “Save now” be traced to its
  // translation „Jetzt sichern“.
  write({ probe: english, button: 'Save now' }, 'en');
  write({ probe: english, button: 'Save now' }, locale);
  updateTranslations();
  write({ probe: translation, button: 'Jetzt sichern' }, locale);
  expect(planUpdate().problems).toEqual(problem ? [`${locale}/login.probe: ${problem}`] : []);
  // An exception with a reason silences a mistake, but not wrong placeholders: that row must still
  // give one problem.
  writeFileSync(join(root, locale, '_exceptions.json'), '{ "login.probe": "It says so on the box" }');
  expect(planUpdate().problems).toEqual(problem?.includes('placeholders') ? [expect.anything()] : []);
});

test('shorter lists, missing English search words, and different translations of related texts are reported', () => {
  const texts = { lines: ['one', 'two'], search: { keywords: 'bug error' } };
  write(texts, 'en');
  writeFileSync(join(root, 'en/streak.json'), '{ "ranks": { "pro": "Pro" } }');
  writeFileSync(join(root, 'en/community.json'), '{ "list": { "rank": { "pro": "Pro" } } }');
  updateTranslations();
  write({ lines: ['eins'], search: { keywords: 'fehler bug' } }, 'de');
  writeFileSync(join(root, 'de/streak.json'), '{ "ranks": { "pro": "Profi" } }');
  writeFileSync(join(root, 'de/community.json'), '{ "list": { "rank": { "pro": "Könner" } } }');
  // The differing ranks are reported once, under `community`, because `SAME_TEXTS` is looked up in
  // that direction only. Of the keywords, “bug” is present and only “error” is missing.
  expect(planUpdate().problems).toEqual([
    'de/community.list.rank.pro: says “Könner”, but streak.ranks.pro says “Profi”',
    'de/login.lines: fewer items than in English',
    'de/login.search.keywords: lacks the English words error',
  ]);
});
