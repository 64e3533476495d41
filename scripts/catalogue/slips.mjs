/** What a language puts round a quotation. */
const QUOTES = {
  en: '“”',
  id: '“”',
  ca: '«»',
  de: '„“',
  es: '“”',
  fr: '«»',
  it: '“”',
  pt: '“”',
  tr: '“”',
  ru: '«»',
  ja: '「」',
  zh: '“”',
};
const ANY_QUOTE = /[“”„‟«»「」『』‹›‚‘’]/g;

/** Words that are written in capitals everywhere, so they carry no emphasis. */
const NAMES = new Set('AI DJ HP HTTP ID LIVE MCP OK PC SWAT TNT UFO URL VIP VS XP'.split(' '));
const shoutsOf = (text) => (text.match(/\p{Lu}{2,}/gu) ?? []).filter((word) => !NAMES.has(word));
const hasCapitals = (locale) => locale !== 'ja' && locale !== 'zh';

/** Without what groups or ends them, which each language writes its own way: 1,000 is 1.000 or 1 000. */
const numbersOf = (text) =>
  (text.replaceAll(/\{\w+\}/g, ' ').match(/\d(?:[\d.,]|[\u00A0\u202F ](?=\d{3}(?!\d)))*/g) ?? [])
    .map((number) => number.replaceAll(/\D/g, ''))
    .toSorted()
    .join(' ');
const signsOf = (text) => (text.match(/[→×−✦⚙]/g) ?? []).toSorted().join('');
const endsOf = (text) => `${/^\s*/.exec(text)[0]}|${/\s*$/.exec(text)[0]}`;

/** A sign that French sets apart, without a no-break space before it. A clock's colon isn't one, nor an address's. */
const CRAMPED = /[^\u00A0\u202F?!](?:[?!;»]|:(?![\d/]))|«(?![\u00A0\u202F])/;

/** One text that stands in two places. */
const TWINS = [['community.list.rank', 'streak.ranks']];
const twinOf = (key) =>
  TWINS.filter(([group]) => key.startsWith(`${group}.`)).map(([group, other]) =>
    key.replace(group, other),
  )[0];

/** What no language may change, or has a sign of its own for. */
function* slipsOfText(locale, english, own) {
  if (endsOf(own) !== endsOf(english)) yield 'other blanks at its ends than in English';
  if (own.includes('...')) yield '"..." in place of "…"';
  if (numbersOf(own) !== numbersOf(english)) yield `other numbers than “${english}”`;
  if (signsOf(own) !== signsOf(english)) yield `other signs than “${english}”`;
  if (hasCapitals(locale) && shoutsOf(english).length > 0 && shoutsOf(own).length === 0) {
    yield `no capitals, unlike “${english}”`;
  }
  const foreign = (own.match(ANY_QUOTE) ?? []).find((sign) => !QUOTES[locale]?.includes(sign));
  if (foreign) yield `${foreign} is another language’s quotation mark or apostrophe`;
  if (locale === 'fr' && CRAMPED.test(own)) {
    yield 'no no-break space (U+00A0) before ! ? : ; or inside « »';
  }
}

/** Languages whose nouns differ between one and several. */
const INFLECTS = new Set(['ca', 'de', 'es', 'fr', 'it', 'pt', 'ru']);
/** One placeholder for a count and the word behind it; an abbreviation ends with a point, and a unit is short. */
const COUNTED =
  /\{(?:n|count|coins|need|days|weeks|total|reports|waiting|likes|plays)\}[ \u00A0]\p{L}{4,}(?![\p{L}.])/u;

/** Finds a number that would stand beside a wrong form of its noun. */
function* misCounted(locale, key, english, own, said) {
  const [start, form] = /^(.*)(One|Other|Many)$/.exec(key)?.slice(1) ?? [key];
  // Two, five and twenty-one each want another form of a Russian noun.
  if (locale === 'ru' && form !== 'One' && COUNTED.test(own)) {
    yield 'a number before a whole word: write it behind, as in “Подарков: {n}”';
  }
  if (form === 'One' || !form || !INFLECTS.has(locale)) return;
  const one = said.get(`${start}One`);
  if (one && one.english !== english && one.own === own) yield `says the same as ${start}One`;
}

const textsOf = (unit) => (Array.isArray(unit) ? unit : [unit]);

/** Every text by its words: a quoted button is found by what it says. */
function keysByWords(documents) {
  const found = new Map();
  const note = (value, key) => {
    if (typeof value === 'string') found.set(value, [...(found.get(value) ?? []), key]);
    else for (const [name, inner] of Object.entries(value)) note(inner, `${key}.${name}`);
  };
  for (const [name, document] of documents) note(document, name);
  return found;
}

/**
 * Finds what translators get wrong and a reader notices, in a locale's translations by key. One whose English has
 * changed is looked at again anyway.
 */
export function createSlipFinder(documents) {
  let found;
  const keysOf = (words) => (found ??= keysByWords(documents)).get(words) ?? [];

  /** Buttons, tabs and pages that a text quotes under another name than they bear. */
  function* misnamed(locale, english, own, said) {
    const [open, close] = QUOTES[locale] ?? QUOTES.en;
    for (const [, name] of english.matchAll(/“([^”{}]+)”/g)) {
      const names = keysOf(name).map((key) => said.get(key)?.own ?? name);
      const isThere = (each) => own.replaceAll(/[\u00A0\u202F]/g, '').includes(`${open}${each}${close}`);
      const spaceless = names.map((each) => String(each).replaceAll(/[\u00A0\u202F]/g, ''));
      if (names.length > 0 && !spaceless.some(isThere)) {
        yield `“${name}” is called ${[...new Set(names)].map((each) => `${open}${each}${close}`).join(' or ')}`;
      }
    }
  }

  return function* findSlips(locale, said) {
    for (const [key, { english, own, isOutdated }] of said) {
      if (isOutdated) continue;
      const texts = textsOf(own);
      if (texts.length < textsOf(english).length) yield { key, slip: 'fewer items than in English' };
      for (const [index, text] of textsOf(english).entries()) {
        const mine = texts[index];
        if (mine === undefined || mine === text) continue;
        for (const slip of slipsOfText(locale, text, mine)) yield { key, slip };
        for (const slip of misnamed(locale, text, mine, said)) yield { key, slip };
        for (const slip of misCounted(locale, key, text, mine, said)) yield { key, slip };
      }
      const twin = said.get(twinOf(key));
      if (twin && !twin.isOutdated && twin.own !== own)
        yield { key, slip: `says “${own}”, but ${twinOf(key)} says “${twin.own}”` };
      if (key.endsWith('.keywords')) {
        const missing = english.split(' ').filter((word) => !own.split(/[\s,]+/).includes(word));
        if (missing.length > 0) yield { key, slip: `lacks the English words ${missing.join(' ')}` };
      }
    }
  };
}
