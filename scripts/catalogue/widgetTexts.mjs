import { readdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import { parseJson, readFileIfExists, SOURCE_LOCALE } from './translationFiles.mjs';
import { hasCapitals, listPlaceholders, listPluralForms } from './translationMistakes.mjs';

/** A file for each language, with the fixed texts of the widgets. Missing texts are shown in English. */
export const WIDGET_TEXTS_FOLDER = 'src/overlays/kit/texts';

/** Texts that are the same for every count, although the language has plural forms. */
const TEXTS_WITHOUT_PLURAL = { ru: 'combo_meter.more' };

/**
 * Lists the texts that a language needs: their keys, and the English texts to translate. For a text that
 * depends on a count, the keys differ between languages: English has `gift_vote.votes.one` and
 * `gift_vote.votes.other`, Russian also has `gift_vote.votes.few`.
 */
function listNeededTexts(englishTexts, locale) {
  const neededTexts = new Map();
  for (const [key, text] of Object.entries(englishTexts)) {
    const [, start, form] = /^(.+)\.(one|other)$/.exec(key) ?? [];
    const forms = start && TEXTS_WITHOUT_PLURAL[locale] === start ? ['other'] : listPluralForms(locale);
    if (form === 'other') {
      for (const each of forms) neededTexts.set(`${start}.${each}`, englishTexts[`${start}.${each}`] ?? text);
    } else if (!form || forms.length > 1) neededTexts.set(key, text);
  }
  return neededTexts;
}

const removePlaceholders = (text) => text.replaceAll(/\{\w+\}/g, '');
const isInCapitals = (text, locale) =>
  removePlaceholders(text) === removePlaceholders(text).toLocaleUpperCase(locale);

function findMistake({ key, english, translation, locale, language }) {
  if (english === undefined) return 'English has no text with this key, or this language no such plural form';
  if (typeof translation !== 'string' || !/^.*\S.*$/.test(translation))
    return 'this must be a text in one line';
  if (listPlaceholders(translation) !== listPlaceholders(english))
    return `the placeholders differ from “${english}”`;
  // In languages without capital letters, "Lv" is the usual abbreviation of "level".
  const isLevel = key.startsWith('common.lv') && !hasCapitals(language);
  if (
    /\p{L}/u.test(removePlaceholders(english)) &&
    isInCapitals(english, SOURCE_LOCALE) &&
    !isInCapitals(translation, locale) &&
    !isLevel
  )
    return `“${translation}” must be in capitals, like “${english}”`;
  return undefined;
}

/**
 * Checks the widgets' texts in all languages. Returns the mistakes (`problems`), and for each language the
 * `file` and the texts that are still missing there (`untranslated`).
 */
export function checkWidgetTexts(languages, folder = WIDGET_TEXTS_FOLDER) {
  const readTexts = (locale) => {
    const name = `${locale}.json`;
    return parseJson(readFileIfExists(folder, name) ?? '{}', folder, name);
  };
  const problems = readdirSync(folder)
    .filter((name) => name.endsWith('.json') && !(basename(name, '.json') in languages))
    .map((name) => `${join(folder, name)}: src/shared/languages.ts doesn't have this language`);
  const englishTexts = readTexts(SOURCE_LOCALE);
  const reports = Object.entries(languages).map(([locale, language]) => {
    const file = join(folder, `${locale}.json`);
    const texts = readTexts(locale);
    const neededTexts = listNeededTexts(englishTexts, locale);
    for (const [key, translation] of Object.entries(texts)) {
      const mistake = findMistake({ key, english: neededTexts.get(key), translation, locale, language });
      if (mistake) problems.push(`${file}: ${key}: ${mistake}`);
    }
    const untranslated = [...neededTexts]
      .filter(([key]) => !Object.hasOwn(texts, key))
      .map(([key, english]) => ({ key, english }));
    return { locale, file, untranslated };
  });
  return { problems, reports };
}
