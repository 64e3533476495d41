import { createHash } from 'node:crypto';
import { join } from 'node:path';
import { createMistakeFinder } from './translationMistakes.mjs';
import { listLocales, listNamespaces, parseJson, parseMergedJson, readText, SOURCE_LOCALE } from './catalogueFiles.mjs';

const PENDING_README =
  'The keys listed here still show the English text in this locale. Translate them in the namespace file of the same name, then run `npm run catalogue` again: it brings this file up to date.';

/**
 * Short hashes of each English text: the current one and the previous ones. If a translation's file still
 * contains one of these texts, the text was never translated, and gets the current English text. Previous
 * hashes are needed because a merge can bring back an older text.
 */
const KNOWN_FILE = '_known.json';
const MAX_KNOWN_HASHES = 4;
/**
 * The finished translations of a locale, each with a hash of the English text that it was made from. Only
 * `npm run catalogue` writes this file. So if a merge damages the files with the texts, the translations can
 * be restored from here.
 */
const TRANSLATED_FILE = '_translated.json';
/** Reported mistakes that are correct in this locale: each key with the reason. Written by hand. */
const EXCEPTIONS_FILE = '_exceptions.json';
/** The texts of a locale that are still English. */
const PENDING_FILE = '_pending.json';
/** Lists the English files for TypeScript, which checks the keys that the code uses. */
const TYPES_FILE = 'englishTexts.d.ts';

const isGroup = (value) => typeof value === 'object' && value !== null && !Array.isArray(value);
const isText = (value) => typeof value === 'string' && value !== '';
const isTextList = (value) => Array.isArray(value) && value.length > 0 && value.every(isText);

/** A list of texts is translated as a whole. The translation may have another length. */
const isTranslatable = (value) => isText(value) || isTextList(value);
const joinTexts = (unit) => (isText(unit) ? unit : unit.join('\n'));
const hashCache = new Map();
const hashText = (unit) => {
  const text = joinTexts(unit);
  let hash = hashCache.get(text);
  if (!hash) hashCache.set(text, (hash = createHash('sha1').update(text).digest('base64url').slice(0, 7)));
  return hash;
};

const listPlaceholders = (text) =>
  text.includes('{') ? (text.match(/\{\w+\}/g) ?? []).toSorted().join(' ') : '';

const hasSamePlaceholders = (english, own) =>
  isText(english)
    ? listPlaceholders(english) === listPlaceholders(own)
    : own.every((text, index) => listPlaceholders(text) === listPlaceholders(english[index] ?? ''));

/** Returns the keys of the texts that are the same as in English. */
function findEnglishTexts(english, own, key) {
  if (isText(english)) return english === own ? [key] : [];
  return english.flatMap((text, index) => (text === own[index] ? [`${key}.${index}`] : []));
}

/**
 * Whether a text was named on the command line: by its own key, by a group that contains it, or by its
 * namespace.
 */
const isNamed = (key, names) => names.some((name) => key === name || key.startsWith(`${name}.`));

/**
 * Decides what a locale shows for one English text. Returns the text, and the hash of the English that it was
 * translated from (`from`), or no hash if it isn't translated. `noted` is the last saved translation. Its
 * text is the English one if somebody has approved that both languages say the same.
 */
function decideTranslation({ english, own, known, noted, isApproved }) {
  const englishHash = hashText(english);
  const hasTranslation = isText(english) ? isText(own) : isTextList(own);
  if (isApproved) return { text: hasTranslation ? own : english, from: englishHash };
  const translationHash = hasTranslation ? hashText(own) : englishHash;
  // True if the file shows the English text: it was never translated, or it is missing, or a merge has
  // replaced the translation.
  const isEnglish = translationHash === englishHash || known.has(translationHash);
  if (!isEnglish && (!noted || translationHash !== hashText(noted.text))) return { text: own, from: englishHash };
  if (!noted) return { text: english };
  const { text, from } = noted;
  if (from === englishHash) return { text, from };
  if (hashText(text) === from) return { text: english };
  // Don't use a translation with other placeholders: it would show a placeholder that is no longer filled in,
  // or omit the value.
  if (!hasSamePlaceholders(english, text)) return { text: english };
  return { text, from, isOutdated: true };
}

function checkEnglish(value, key, faults) {
  if (isTranslatable(value)) return;
  if (value === '') faults.push(`${SOURCE_LOCALE}/${key}: an empty text`);
  else if (value === null || typeof value !== 'object') {
    faults.push(`${SOURCE_LOCALE}/${key}: neither a text nor a group`);
  } else {
    for (const [name, inner] of Object.entries(value)) {
      if (name.includes('.')) faults.push(`${SOURCE_LOCALE}/${key}: "${name}" holds a dot`);
      checkEnglish(inner, `${key}.${name}`, faults);
    }
  }
}

/**
 * Writes one entry in each line, with a comma after each. So git can merge two versions by keeping the lines
 * of both.
 */
const formatFlatFile = (entries) =>
  `{\n${[...entries].map(([key, value]) => `  ${JSON.stringify(key)}: ${JSON.stringify(value)},\n`).join('')}  "": ""\n}\n`;

const readFlatFile = (root, locale, name) =>
  new Map(Object.entries(parseJson(readText(root, locale, name) ?? '{}', root, locale, name)));

/** After a merge, a text can have two lines: one from each branch. */
function readKnownHashes(root) {
  const knownHashes = new Map();
  for (const [, key, hashes] of (readText(root, SOURCE_LOCALE, KNOWN_FILE) ?? '').matchAll(/^ {2}"(.+)": "(.+)",$/gm)) {
    knownHashes.set(key, new Set([...(knownHashes.get(key) ?? []), ...hashes.split(' ')]));
  }
  return knownHashes;
}

const createTypes = (namespaces) => `/** Written by \`npm run catalogue\`, from the files it finds. */
export interface EnglishTexts {
${namespaces
  .map((name) => `  ${/^\w+$/.test(name) ? name : `'${name}'`}: typeof import('./${SOURCE_LOCALE}/${name}.json');\n`)
  .join('')}}
`;

/**
 * Compares all locales with the English texts. Returns the files to write, so that each locale has all
 * English keys, each with its translation or in English. Also returns mistakes in the texts, and lists what
 * has to be translated. `approved` names the translations that the user has approved as they are: a locale
 * and keys.
 */
export function planCatalogue(root, approved = { locale: '', keys: [] }) {
  const faults = [];
  const writes = new Map();
  const reports = [];
  const write = (oldText, text, ...path) => {
    if (oldText !== text) writes.set(path.join('/'), { file: join(root, ...path), text });
  };

  const knownHashes = readKnownHashes(root);
  const english = new Map(
    listNamespaces(root, SOURCE_LOCALE).map((name) => {
      const path = [root, SOURCE_LOCALE, `${name}.json`];
      return [name, parseJson(readText(...path), ...path)];
    }),
  );
  for (const [name, document] of english) checkEnglish(document, name, faults);
  if (faults.length > 0) return { faults, writes, reports };

  const allHashes = new Map();
  const collectHashes = (value, key) => {
    if (isTranslatable(value)) {
      const hashes = new Set([hashText(value), ...(knownHashes.get(key) ?? [])]);
      allHashes.set(key, [...hashes].slice(0, MAX_KNOWN_HASHES).join(' '));
    } else for (const [name, inner] of Object.entries(value)) collectHashes(inner, `${key}.${name}`);
  };
  for (const [name, document] of english) collectHashes(document, name);

  const findSlips = createMistakeFinder(english);
  for (const locale of listLocales(root).filter((code) => code !== SOURCE_LOCALE)) {
    const savedTranslations = readFlatFile(root, locale, TRANSLATED_FILE);
    const translated = new Map();
    const translations = new Map();
    const outdated = [];
    const untranslated = [];
    const pending = {};

    const translateNode = (value, own, namespace, path) => {
      const key = path ? `${namespace}.${path}` : namespace;
      if (isTranslatable(value)) {
        const isApproved = locale === approved.locale && isNamed(key, approved.keys);
        const [noted] = [savedTranslations.get(key)].filter(Boolean).map(([from, text]) => ({ from, text }));
        const { text, from, isOutdated } = decideTranslation({
          english: value,
          own,
          known: knownHashes.get(key) ?? new Set(),
          noted,
          isApproved,
        });
        if (from) translated.set(key, [from, text]);
        if (isOutdated) outdated.push({ key, english: joinTexts(value), own: joinTexts(text) });
        if (from) translations.set(key, { english: value, own: text, isOutdated });
        if (!hasSamePlaceholders(value, text)) {
          faults.push(`${locale}/${key}: other placeholders than “${joinTexts(value)}”`);
        }
        const englishKeys = findEnglishTexts(value, text, path);
        if (englishKeys.length > 0) (pending[namespace] ??= []).push(...englishKeys);
        if (!from) untranslated.push({ key, english: joinTexts(value) });
        return text;
      }
      const getChild = (name) =>
        typeof own === 'object' && own && Object.hasOwn(own, name) ? own[name] : undefined;
      const translateChild = (name) => translateNode(value[name], getChild(name), namespace, path ? `${path}.${name}` : name);
      return isGroup(value)
        ? Object.fromEntries(Object.keys(value).map((name) => [name, translateChild(name)]))
        : value.map((_, index) => translateChild(String(index)));
    };

    for (const [namespace, document] of english) {
      const path = [locale, `${namespace}.json`];
      const oldText = readText(root, ...path);
      const own = translateNode(
        document,
        oldText === undefined ? {} : parseMergedJson(oldText, root, ...path),
        namespace,
        '',
      );
      write(oldText, `${JSON.stringify(own, null, 2)}\n`, ...path);
    }
    const exceptions = readFlatFile(root, locale, EXCEPTIONS_FILE);
    for (const { key, slip } of findSlips(locale, translations)) {
      if (!exceptions.has(key)) faults.push(`${locale}/${key}: ${slip}`);
    }
    const total = Object.values(pending).reduce((sum, keys) => sum + keys.length, 0);
    const pendingText = `${JSON.stringify({ _readme: PENDING_README, locale, total, namespaces: pending }, null, 2)}\n`;
    write(readText(root, locale, PENDING_FILE), pendingText, locale, PENDING_FILE);
    write(readText(root, locale, TRANSLATED_FILE), formatFlatFile(translated), locale, TRANSLATED_FILE);
    reports.push({ locale, untranslated, outdated });
  }
  write(readText(root, SOURCE_LOCALE, KNOWN_FILE), formatFlatFile(allHashes), SOURCE_LOCALE, KNOWN_FILE);
  write(readText(root, TYPES_FILE), createTypes([...english.keys()]), TYPES_FILE);
  return { faults, writes, reports };
}
