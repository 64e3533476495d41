import { createHash } from 'node:crypto';
import { join } from 'node:path';
import { createSlipFinder } from './slips.mjs';
import { localesOf, namespacesOf, parseJson, parseMerged, readText, SOURCE } from './tree.mjs';

const README =
  'The keys listed here still show the English text in this locale. Translate them in the namespace file of the same name, then run `npm run catalogue` again: it brings this file up to date.';

/**
 * Short hashes of the English texts, today's and the last ones before it: a text that still says one of these was
 * never translated, and follows. After a merge a locale may show an older one again.
 */
const KNOWN = '_known.json';
const KNOWN_LENGTH = 4;
/**
 * For each translated text: a short hash of the English that it was made from, and the translation. Nobody else writes
 * there, so a merge can't lose one, whatever it makes of the files that hold every text.
 */
const TRANSLATED = '_translated.json';
/** Slips that are none in this locale: a key, and why. Written by hand. */
const EXCEPTIONS = '_exceptions.json';
/** The texts that read as English. */
const PENDING = '_pending.json';
/** For the type check of text keys, which reads the English files themselves but can't find them. */
const TYPES = 'englishTexts.d.ts';

const isGroup = (value) => typeof value === 'object' && value !== null && !Array.isArray(value);
const isText = (value) => typeof value === 'string' && value !== '';
const isTextList = (value) => Array.isArray(value) && value.length > 0 && value.every(isText);

/** A list of texts is translated as one, and may have another length. */
const isUnit = (value) => isText(value) || isTextList(value);
const wordsOf = (unit) => (isText(unit) ? unit : unit.join('\n'));
const hashes = new Map();
const hashOf = (unit) => {
  const words = wordsOf(unit);
  let hash = hashes.get(words);
  if (!hash) hashes.set(words, (hash = createHash('sha1').update(words).digest('base64url').slice(0, 7)));
  return hash;
};

const placeholdersOf = (text) =>
  text.includes('{') ? (text.match(/\{\w+\}/g) ?? []).toSorted().join(' ') : '';

const hasSamePlaceholders = (english, own) =>
  isText(english)
    ? placeholdersOf(english) === placeholdersOf(own)
    : own.every((text, index) => placeholdersOf(text) === placeholdersOf(english[index] ?? ''));

/** Keys of the texts that read as English, in file order. */
function textsAsEnglish(english, own, key) {
  if (isText(english)) return english === own ? [key] : [];
  return english.flatMap((text, index) => (text === own[index] ? [`${key}.${index}`] : []));
}

/** `namespace.group` is asked for by its own name, by any group around it and by the namespace. */
const isAsked = (key, asked) => asked.some((name) => key === name || key.startsWith(`${name}.`));

/**
 * Decides about one text of a locale. `noted` is the translation as it was last looked at, with a hash of its English;
 * where somebody said that both languages rightly say the same, it is the English text.
 */
function settle({ english, own, known, noted, isApproved }) {
  const now = hashOf(english);
  const isWhole = isText(english) ? isText(own) : isTextList(own);
  if (isApproved) return { text: isWhole ? own : english, from: now };
  const said = isWhole ? hashOf(own) : now;
  // A lost text, or one that a merge has put back into English.
  const isEnglish = said === now || known.has(said);
  if (!isEnglish && (!noted || said !== hashOf(noted.text))) return { text: own, from: now };
  if (!noted) return { text: english };
  const { text, from } = noted;
  if (from === now) return { text, from };
  if (hashOf(text) === from) return { text: english };
  // It would show a placeholder that nobody fills any more, or leave out what the text is about.
  if (!hasSamePlaceholders(english, text)) return { text: english };
  return { text, from, isOutdated: true };
}

function checkEnglish(value, key, faults) {
  if (isUnit(value)) return;
  if (value === '') faults.push(`${SOURCE}/${key}: an empty text`);
  else if (value === null || typeof value !== 'object') {
    faults.push(`${SOURCE}/${key}: neither a text nor a group`);
  } else {
    for (const [name, inner] of Object.entries(value)) {
      if (name.includes('.')) faults.push(`${SOURCE}/${key}: "${name}" holds a dot`);
      checkEnglish(inner, `${key}.${name}`, faults);
    }
  }
}

/** One line an entry, each with its comma, so that the lines of two branches can be merged by putting them together. */
const flatFile = (entries) =>
  `{\n${[...entries].map(([key, value]) => `  ${JSON.stringify(key)}: ${JSON.stringify(value)},\n`).join('')}  "": ""\n}\n`;

const readFlat = (root, locale, name) =>
  new Map(Object.entries(parseJson(readText(root, locale, name) ?? '{}', root, locale, name)));

/** After a merge a text can have a line of each branch. */
function readKnown(root) {
  const known = new Map();
  for (const [, key, hashes] of (readText(root, SOURCE, KNOWN) ?? '').matchAll(/^ {2}"(.+)": "(.+)",$/gm)) {
    known.set(key, new Set([...(known.get(key) ?? []), ...hashes.split(' ')]));
  }
  return known;
}

const typesOf = (namespaces) => `/** Written by \`npm run catalogue\`, from the files it finds. */
export interface EnglishTexts {
${namespaces
  .map((name) => `  ${/^\w+$/.test(name) ? name : `'${name}'`}: typeof import('./${SOURCE}/${name}.json');\n`)
  .join('')}}
`;

/**
 * What has to be written so that every locale has the English tree, each text with its translation or in English.
 * `approved` names texts whose translation fits the present English as it stands, as `locale` and `keys`.
 */
export function planCatalogue(root, approved = { locale: '', keys: [] }) {
  const faults = [];
  const writes = new Map();
  const reports = [];
  const write = (before, text, ...path) => {
    if (before !== text) writes.set(path.join('/'), { file: join(root, ...path), text });
  };

  const known = readKnown(root);
  const english = new Map(
    namespacesOf(root, SOURCE).map((name) => {
      const path = [root, SOURCE, `${name}.json`];
      return [name, parseJson(readText(...path), ...path)];
    }),
  );
  for (const [name, document] of english) checkEnglish(document, name, faults);
  if (faults.length > 0) return { faults, writes, reports };

  const units = new Map();
  const note = (value, key) => {
    if (isUnit(value)) {
      const hashes = new Set([hashOf(value), ...(known.get(key) ?? [])]);
      units.set(key, [...hashes].slice(0, KNOWN_LENGTH).join(' '));
    } else for (const [name, inner] of Object.entries(value)) note(inner, `${key}.${name}`);
  };
  for (const [name, document] of english) note(document, name);

  const findSlips = createSlipFinder(english);
  for (const locale of localesOf(root).filter((code) => code !== SOURCE)) {
    const entries = readFlat(root, locale, TRANSLATED);
    const translated = new Map();
    const said = new Map();
    const outdated = [];
    const untranslated = [];
    const pending = {};

    const fit = (value, own, namespace, path) => {
      const key = path ? `${namespace}.${path}` : namespace;
      if (isUnit(value)) {
        const isApproved = locale === approved.locale && isAsked(key, approved.keys);
        const [noted] = [entries.get(key)].filter(Boolean).map(([from, text]) => ({ from, text }));
        const { text, from, isOutdated } = settle({
          english: value,
          own,
          known: known.get(key) ?? new Set(),
          noted,
          isApproved,
        });
        if (from) translated.set(key, [from, text]);
        if (isOutdated) outdated.push({ key, english: wordsOf(value), own: wordsOf(text) });
        if (from) said.set(key, { english: value, own: text, isOutdated });
        if (!hasSamePlaceholders(value, text)) {
          faults.push(`${locale}/${key}: other placeholders than “${wordsOf(value)}”`);
        }
        const asEnglish = textsAsEnglish(value, text, path);
        if (asEnglish.length > 0) (pending[namespace] ??= []).push(...asEnglish);
        if (!from) untranslated.push({ key, english: wordsOf(value) });
        return text;
      }
      const inner = (name) =>
        typeof own === 'object' && own && Object.hasOwn(own, name) ? own[name] : undefined;
      const step = (name) => fit(value[name], inner(name), namespace, path ? `${path}.${name}` : name);
      return isGroup(value)
        ? Object.fromEntries(Object.keys(value).map((name) => [name, step(name)]))
        : value.map((_, index) => step(String(index)));
    };

    for (const [namespace, document] of english) {
      const path = [locale, `${namespace}.json`];
      const before = readText(root, ...path);
      const own = fit(
        document,
        before === undefined ? {} : parseMerged(before, root, ...path),
        namespace,
        '',
      );
      write(before, `${JSON.stringify(own, null, 2)}\n`, ...path);
    }
    const exceptions = readFlat(root, locale, EXCEPTIONS);
    for (const { key, slip } of findSlips(locale, said)) {
      if (!exceptions.has(key)) faults.push(`${locale}/${key}: ${slip}`);
    }
    const total = Object.values(pending).reduce((sum, keys) => sum + keys.length, 0);
    const list = `${JSON.stringify({ _readme: README, locale, total, namespaces: pending }, null, 2)}\n`;
    write(readText(root, locale, PENDING), list, locale, PENDING);
    write(readText(root, locale, TRANSLATED), flatFile(translated), locale, TRANSLATED);
    reports.push({ locale, untranslated, outdated });
  }
  write(readText(root, SOURCE, KNOWN), flatFile(units), SOURCE, KNOWN);
  write(readText(root, TYPES), typesOf([...english.keys()]), TYPES);
  return { faults, writes, reports };
}
