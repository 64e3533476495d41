const ANY_QUOTE = /[“”„‟«»「」『』‹›‚‘’]/g;

/** Words that are always written in capitals. They don't count as emphasis. */
const UPPERCASE_WORDS = new Set('AI DJ HP HTTP ID LIVE MCP OK PC SWAT TNT UFO URL VIP VS XP'.split(' '));
const listEmphasized = (text) =>
  (text.match(/\p{Lu}{2,}/gu) ?? []).filter((word) => !UPPERCASE_WORDS.has(word));
/** Whether the language's script has capital letters. If so, its own name begins with one. */
export const hasCapitals = ({ label }) => /\p{Lu}/u.test(label);

export const listPlaceholders = (text) =>
  text.includes('{') ? (text.match(/\{\w+\}/g) ?? []).toSorted().join(' ') : '';

/**
 * Returns the numbers in a text without separators, which differ between languages: 1,000 is 1.000 or 1 000.
 */
const listNumbers = (text) =>
  (text.replaceAll(/\{\w+\}/g, ' ').match(/\d(?:[\d.,]|[\u00A0\u202F ](?=\d{3}(?!\d)))*/g) ?? [])
    .map((number) => number.replaceAll(/\D/g, ''))
    .toSorted()
    .join(' ');
const listSigns = (text) => (text.match(/[→×−✦⚙]/g) ?? []).toSorted().join('');
const getOuterSpaces = (text) => `${/^\s*/.exec(text)[0]}|${/\s*$/.exec(text)[0]}`;

/**
 * In French, certain signs need a no-break space before them. This finds signs without one, except colons in
 * times and addresses.
 */
const MISSING_SPACE = /[^\u00A0\u202F?!](?:[?!;»]|:(?![\d/]))|«(?![\u00A0\u202F])/;

/** Groups of texts that must have the same translations. */
const SAME_TEXTS = [['community.list.rank', 'streak.ranks']];
const findTwin = (key) =>
  SAME_TEXTS.filter(([group]) => key.startsWith(`${group}.`)).map(([group, other]) =>
    key.replace(group, other),
  )[0];

/**
 * Checks what must be the same as in the English text, such as numbers and outer spaces. Also checks the
 * punctuation.
 */
function* findTextMistakes(locale, language, english, translation) {
  if (getOuterSpaces(translation) !== getOuterSpaces(english))
    yield 'the spaces at its start or end differ from English';
  if (translation.includes('...')) yield 'use "…" instead of "..."';
  if (listNumbers(translation) !== listNumbers(english)) yield `the numbers differ from “${english}”`;
  if (listSigns(translation) !== listSigns(english)) yield `the signs differ from “${english}”`;
  if (
    hasCapitals(language) &&
    listEmphasized(english).length > 0 &&
    listEmphasized(translation).length === 0
  ) {
    yield `no word is in capitals, unlike “${english}”`;
  }
  const foreignQuote = (translation.match(ANY_QUOTE) ?? []).find((sign) => !language.quotes.includes(sign));
  if (foreignQuote) yield `${foreignQuote} is a quotation mark or apostrophe of another language`;
  if (locale === 'fr' && MISSING_SPACE.test(translation)) {
    yield 'a no-break space (U+00A0) is missing before ! ? : ; or inside « »';
  }
}

/**
 * The plural forms that a language has for whole numbers: only `other` in Japanese, also `one` in English,
 * also `few` and `many` in Russian.
 */
export const listPluralForms = (locale) => {
  const rules = new Intl.PluralRules(locale);
  return [...new Set(['other', ...Array.from({ length: 101 }, (_, count) => rules.select(count))])];
};
/** In Turkish, nouns stay singular after a number: "1 hediye", "5 hediye". */
const hasPluralAfterNumbers = (locale) => locale !== 'tr' && listPluralForms(locale).length > 1;
/**
 * Finds a number followed by a noun, such as "{n} days": this noun needs a singular and a plural.
 * Abbreviations (they end with a dot) and units (they are short) don't count.
 */
const COUNTED_WORD =
  /\{(?:n|count|coins|need|days|weeks|total|reports|waiting|likes|plays)\}[ \u00A0]\p{L}{4,}(?![\p{L}.])/u;

/** Finds a number with the wrong form of its noun. */
function* findCountMistakes(locale, key, english, translation, translations) {
  const [start, form] = /^(.*)(One|Other|Many)$/.exec(key)?.slice(1) ?? [key];
  // In languages such as Russian, the noun has different forms after 2, 5 and 21. No single text is right for
  // all numbers.
  if (form !== 'One' && COUNTED_WORD.test(translation) && listPluralForms(locale).length > 2) {
    yield 'write the number after the word, as in “Gifts: {n}”';
  }
  if (form === 'One' || !form || !hasPluralAfterNumbers(locale)) return;
  const singular = translations.get(`${start}One`);
  if (singular && singular.english !== english && singular.translation === translation)
    yield `is the same as ${start}One, but needs the plural`;
}

const toList = (unit) => (Array.isArray(unit) ? unit : [unit]);

/** Maps each English text to its keys. With this, the button that a text quotes can be found. */
function mapKeysByText(documents) {
  const found = new Map();
  const collectKeys = (value, key) => {
    if (typeof value === 'string') found.set(value, [...(found.get(value) ?? []), key]);
    else for (const [name, inner] of Object.entries(value)) collectKeys(inner, `${key}.${name}`);
  };
  for (const [name, document] of documents) collectKeys(document, name);
  return found;
}

/**
 * Returns a function that finds common mistakes in a locale's translations. It skips translations whose
 * English text has changed, because somebody must check these anyway.
 */
export function createMistakeFinder(englishDocuments, languages) {
  let keysByText;
  const findKeys = (words) => (keysByText ??= mapKeysByText(englishDocuments)).get(words) ?? [];

  /** Finds texts that mention a button, tab or page, but not by the name that it has in this language. */
  function* findMisnamedButtons(locale, english, translation, translations) {
    const [open, close] = languages[locale].quotes;
    for (const [, name] of english.matchAll(/“([^”{}]+)”/g)) {
      const names = findKeys(name).map((key) => translations.get(key)?.translation ?? name);
      const isQuoted = (each) =>
        translation.replaceAll(/[\u00A0\u202F]/g, '').includes(`${open}${each}${close}`);
      const namesWithoutSpaces = names.map((each) => String(each).replaceAll(/[\u00A0\u202F]/g, ''));
      if (names.length > 0 && !namesWithoutSpaces.some(isQuoted)) {
        yield `“${name}” is called ${[...new Set(names)].map((each) => `${open}${each}${close}`).join(' or ')}`;
      }
    }
  }

  return function* findMistakes(locale, translations) {
    for (const [key, { english, translation, isOutdated }] of translations) {
      if (isOutdated) continue;
      const texts = toList(translation);
      if (texts.length < toList(english).length) yield { key, mistake: 'fewer items than in English' };
      for (const [index, text] of toList(english).entries()) {
        const translatedText = texts[index];
        if (translatedText === undefined || translatedText === text) continue;
        for (const mistake of findTextMistakes(locale, languages[locale], text, translatedText))
          yield { key, mistake };
        for (const mistake of findMisnamedButtons(locale, text, translatedText, translations))
          yield { key, mistake };
        for (const mistake of findCountMistakes(locale, key, text, translatedText, translations))
          yield { key, mistake };
      }
      const twinText = translations.get(findTwin(key));
      if (twinText && !twinText.isOutdated && twinText.translation !== translation)
        yield { key, mistake: `says “${translation}”, but ${findTwin(key)} says “${twinText.translation}”` };
      if (key.endsWith('.keywords')) {
        const missing = english.split(' ').filter((word) => !translation.split(/[\s,]+/).includes(word));
        if (missing.length > 0) yield { key, mistake: `lacks the English words ${missing.join(' ')}` };
      }
    }
  };
}
