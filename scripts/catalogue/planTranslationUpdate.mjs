import { createHash } from 'node:crypto';
import { join } from 'node:path';
import { createMistakeFinder, listPlaceholders } from './translationMistakes.mjs';
import {
  listLocales,
  listNamespaces,
  parseJson,
  parseJsonAndFixCommas,
  readFileIfExists,
  SOURCE_LOCALE,
} from './translationFiles.mjs';

const PENDING_README =
  'The keys listed here still show the English text in this locale. Translate them in the namespace file of the same name, then run `npm run catalogue` again: it brings this file up to date.';

/**
 * Short hashes of each English text: of the current one and the previous ones. If a locale's file still
 * contains one of these English texts, the text was never translated, and is replaced by the current English
 * text. Previous hashes are needed because a merge can bring back an older text.
 */
const KNOWN_FILE = '_known.json';
const MAX_KNOWN_HASHES = 4;
/**
 * The finished translations of a locale, each with a hash of the English text that it was made from. Only
 * `npm run catalogue` writes this file. So if a merge damages the files with the texts, the translations can
 * be restored from here.
 */
const TRANSLATED_FILE = '_translated.json';
/**
 * Texts that look like mistakes but are correct in this locale: each key with the reason. Written by hand.
 */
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
const joinTexts = (textOrList) => (isText(textOrList) ? textOrList : textOrList.join('\n'));
const hashCache = new Map();
const hashText = (textOrList) => {
  const text = joinTexts(textOrList);
  let hash = hashCache.get(text);
  if (!hash) hashCache.set(text, (hash = createHash('sha1').update(text).digest('base64url').slice(0, 7)));
  return hash;
};

const hasSamePlaceholders = (english, translation) =>
  isText(english)
    ? listPlaceholders(english) === listPlaceholders(translation)
    : translation.every((text, index) => listPlaceholders(text) === listPlaceholders(english[index] ?? ''));

/** Returns the keys of the texts that are the same as in English. */
function findEnglishTexts(english, translation, key) {
  if (isText(english)) return english === translation ? [key] : [];
  return english.flatMap((text, index) => (text === translation[index] ? [`${key}.${index}`] : []));
}

/** Whether `name` is the key of a text, or of a group or namespace that contains the text. */
const isPartOf = (key, name) => key === name || key.startsWith(`${name}.`);

/**
 * Decides what a locale shows for one English text. Returns this as `text`, and the hash of the English text
 * from which it was translated as `sourceHash`. Without a translation, `text` is English and `sourceHash` is
 * missing.
 * - `translation`: the text in the locale's file
 * - `savedTranslation`: the text in `_translated.json`. It may be English, if somebody has approved that both
 *   languages use the same word
 */
function decideTranslation({ english, translation, earlierHashes, savedTranslation, isApproved }) {
  const englishHash = hashText(english);
  const hasTranslation = isText(english) ? isText(translation) : isTextList(translation);
  if (isApproved) return { text: hasTranslation ? translation : english, sourceHash: englishHash };
  const translationHash = hasTranslation ? hashText(translation) : englishHash;
  // True if the file shows the English text: it was never translated, or it is missing, or a merge has
  // replaced the translation.
  const isEnglish = translationHash === englishHash || earlierHashes.has(translationHash);
  if (!isEnglish && (!savedTranslation || translationHash !== hashText(savedTranslation.text)))
    return { text: translation, sourceHash: englishHash };
  if (!savedTranslation) return { text: english };
  const { text, sourceHash } = savedTranslation;
  if (sourceHash === englishHash) return { text, sourceHash };
  if (hashText(text) === sourceHash) return { text: english };
  // Don't use a translation with other placeholders: it would show a placeholder that is no longer filled in,
  // or omit the value.
  if (!hasSamePlaceholders(english, text)) return { text: english };
  return { text, sourceHash, isOutdated: true };
}

function checkEnglish(value, key, problems) {
  if (isTranslatable(value)) return;
  if (value === '') problems.push(`${SOURCE_LOCALE}/${key}: an empty text`);
  else if (value === null || typeof value !== 'object') {
    problems.push(`${SOURCE_LOCALE}/${key}: neither a text nor a group`);
  } else {
    for (const [name, childValue] of Object.entries(value)) {
      if (name.includes('.')) problems.push(`${SOURCE_LOCALE}/${key}: the name "${name}" contains a dot`);
      checkEnglish(childValue, `${key}.${name}`, problems);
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
  new Map(Object.entries(parseJson(readFileIfExists(root, locale, name) ?? '{}', root, locale, name)));

/** After a merge, a text can have two lines: one from each branch. */
function readEnglishHashes(root) {
  const savedEnglishHashes = new Map();
  for (const [, key, hashes] of (readFileIfExists(root, SOURCE_LOCALE, KNOWN_FILE) ?? '').matchAll(
    /^ {2}"(.+)": "(.+)",$/gm,
  )) {
    savedEnglishHashes.set(key, new Set([...(savedEnglishHashes.get(key) ?? []), ...hashes.split(' ')]));
  }
  return savedEnglishHashes;
}

const createTypes = (namespaces) => `/** Written by \`npm run catalogue\`, from the files it finds. */
export interface EnglishTexts {
${namespaces
  .map(
    (name) =>
      `  ${/^\w+$/.test(name) ? name : `'${name}'`}: typeof import('./${SOURCE_LOCALE}/${name}.json');\n`,
  )
  .join('')}}
`;

/**
 * Compares all locales with the English texts. Returns the files to write (`changedFiles`), the mistakes in
 * the texts (`problems`), and what has to be translated (`localeReports`). In the files, each locale has all
 * English keys: texts without a translation are in English.
 *
 * `languages` are the records from `src/shared/languages.ts`. On the command line, the user can name texts of
 * one locale whose translations are right as they are (`approved`), or must be deleted (`withdrawn`).
 */
export function planTranslationUpdate(
  root,
  languages,
  { locale: namedLocale, approved = [], withdrawn = [] } = {},
) {
  const problems = [];
  const changedFiles = new Map();
  const localeReports = [];
  const addChangedFile = (oldText, text, ...path) => {
    if (oldText !== text) changedFiles.set(path.join('/'), { file: join(root, ...path), text });
  };

  const savedEnglishHashes = readEnglishHashes(root);
  const englishDocuments = new Map(
    listNamespaces(root, SOURCE_LOCALE).map((name) => {
      const path = [root, SOURCE_LOCALE, `${name}.json`];
      return [name, parseJson(readFileIfExists(...path), ...path)];
    }),
  );
  for (const [name, document] of englishDocuments) checkEnglish(document, name, problems);
  if (problems.length > 0) return { problems, changedFiles, localeReports };

  for (const locale of listLocales(root).filter((code) => !(code in languages)))
    problems.push(`${join(root, locale)}: src/shared/languages.ts doesn't have this language`);

  const updatedEnglishHashes = new Map();
  const collectEnglishHashes = (value, key) => {
    if (isTranslatable(value)) {
      const hashes = new Set([hashText(value), ...(savedEnglishHashes.get(key) ?? [])]);
      updatedEnglishHashes.set(key, [...hashes].slice(0, MAX_KNOWN_HASHES).join(' '));
    } else for (const [name, inner] of Object.entries(value)) collectEnglishHashes(inner, `${key}.${name}`);
  };
  for (const [name, document] of englishDocuments) collectEnglishHashes(document, name);
  for (const name of [...approved, ...withdrawn]) {
    if (![...updatedEnglishHashes.keys()].some((key) => isPartOf(key, name)))
      problems.push(`${name}: there is no text or group with this key`);
  }

  const findMistakes = createMistakeFinder(englishDocuments, languages);
  for (const locale of Object.keys(languages).filter((code) => code !== SOURCE_LOCALE)) {
    const savedTranslations = readFlatFile(root, locale, TRANSLATED_FILE);
    const translated = new Map();
    const translations = new Map();
    const outdated = [];
    const restored = [];
    const untranslated = [];
    const pending = {};
    const isNamed = (key, names) => locale === namedLocale && names.some((name) => isPartOf(key, name));

    const translateNode = (value, translation, namespace, path) => {
      const key = path ? `${namespace}.${path}` : namespace;
      if (isTranslatable(value)) {
        const [savedTranslation] = [savedTranslations.get(key)]
          .filter(Boolean)
          .map(([sourceHash, text]) => ({ sourceHash, text }));
        const { text, sourceHash, isOutdated } = isNamed(key, withdrawn)
          ? { text: value }
          : decideTranslation({
              english: value,
              translation,
              earlierHashes: savedEnglishHashes.get(key) ?? new Set(),
              savedTranslation,
              isApproved: isNamed(key, approved),
            });
        if (savedTranslation && sourceHash && String(text) !== String(translation)) restored.push(key);
        if (sourceHash) translated.set(key, [sourceHash, text]);
        if (isOutdated) outdated.push({ key, english: joinTexts(value), translation: joinTexts(text) });
        if (sourceHash) translations.set(key, { english: value, translation: text, isOutdated });
        if (!hasSamePlaceholders(value, text)) {
          problems.push(`${locale}/${key}: the placeholders differ from “${joinTexts(value)}”`);
        }
        const englishKeys = findEnglishTexts(value, text, path);
        if (englishKeys.length > 0) (pending[namespace] ??= []).push(...englishKeys);
        if (!sourceHash) untranslated.push({ key, english: joinTexts(value) });
        return text;
      }
      const getChild = (name) =>
        typeof translation === 'object' && translation && Object.hasOwn(translation, name)
          ? translation[name]
          : undefined;
      const translateChild = (name) =>
        translateNode(value[name], getChild(name), namespace, path ? `${path}.${name}` : name);
      return isGroup(value)
        ? Object.fromEntries(Object.keys(value).map((name) => [name, translateChild(name)]))
        : value.map((_, index) => translateChild(String(index)));
    };

    for (const [namespace, document] of englishDocuments) {
      const path = [locale, `${namespace}.json`];
      const oldText = readFileIfExists(root, ...path);
      const translation = translateNode(
        document,
        oldText === undefined ? {} : parseJsonAndFixCommas(oldText, root, ...path),
        namespace,
        '',
      );
      addChangedFile(oldText, `${JSON.stringify(translation, null, 2)}\n`, ...path);
    }
    const exceptions = readFlatFile(root, locale, EXCEPTIONS_FILE);
    for (const { key, mistake } of findMistakes(locale, translations)) {
      if (!exceptions.has(key)) problems.push(`${locale}/${key}: ${mistake}`);
    }
    const total = Object.values(pending).reduce((sum, keys) => sum + keys.length, 0);
    const pendingText = `${JSON.stringify({ _readme: PENDING_README, locale, total, namespaces: pending }, null, 2)}\n`;
    addChangedFile(readFileIfExists(root, locale, PENDING_FILE), pendingText, locale, PENDING_FILE);
    addChangedFile(
      readFileIfExists(root, locale, TRANSLATED_FILE),
      formatFlatFile(translated),
      locale,
      TRANSLATED_FILE,
    );
    localeReports.push({ locale, untranslated, outdated, restored });
  }
  addChangedFile(
    readFileIfExists(root, SOURCE_LOCALE, KNOWN_FILE),
    formatFlatFile(updatedEnglishHashes),
    SOURCE_LOCALE,
    KNOWN_FILE,
  );
  addChangedFile(readFileIfExists(root, TYPES_FILE), createTypes([...englishDocuments.keys()]), TYPES_FILE);
  return { problems, changedFiles, localeReports };
}
