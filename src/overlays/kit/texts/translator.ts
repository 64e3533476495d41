import type { LanguageCode } from '../../../shared/languages.ts';
import { createDefaultNameParser } from '../../../shared/widgets/defaultNames.ts';
import { params } from '../page/query.ts';
import type { Catalogue, PluralKey, TextKey, Texts } from './catalogue.ts';
import { getLanguageTag, lang } from './language.ts';

/** The values for a text's placeholders. A placeholder without a value stays visible: `{n}`. */
export type TextValues = Readonly<Record<string, string | number | null | undefined>>;

const PLACEHOLDER = /\{(\w+)\}/g;

const fillPlaceholders = (text: string, values: TextValues = {}): string =>
  text.replace(PLACEHOLDER, (placeholder, name: string) =>
    String((Object.hasOwn(values, name) ? values[name] : undefined) ?? placeholder),
  );

/**
 * Returns the key of a plural form in one language. `form` is a category of `Intl.PluralRules`, such as
 * `few`. If the language has no text for it, returns the key of its `.other` or plain text. Undefined if it
 * has none of these.
 */
const findPluralKey = (texts: Texts | undefined, key: string, form: string) =>
  [`${key}.${form}`, `${key}.other`, key].find((each) => texts?.[each] !== undefined);

/**
 * Returns a function that returns the plural category of a count, such as `one`. It creates
 * `Intl.PluralRules` on the first call: that takes longer than anything else at the start of a page, and few
 * pages need it.
 */
const createPluralSelector = (code: LanguageCode): ((count: number) => string) => {
  let rules: Intl.PluralRules | undefined;
  return (count) => {
    try {
      rules ??= new Intl.PluralRules(getLanguageTag(code));
      return rules.select(count);
    } catch {
      return 'other';
    }
  };
};

/**
 * Creates the text functions for one language. Pages use `createTranslator`; tests pass their own texts here.
 */
export const createTranslatorFrom = (
  code: LanguageCode,
  catalogs: Catalogue['catalogs'],
  urlParams: Pick<URLSearchParams, 'get'>,
) => {
  const texts = catalogs[code];
  const english = catalogs.en;
  /**
   * Returns the texts of all languages. Only call this when they are needed, because it unpacks every
   * language.
   */
  const getAllLanguages = () => Object.values(catalogs);
  const selectPlural = createPluralSelector(code);

  const findText = (key: string): string | undefined => texts?.[key] ?? english?.[key];

  /** Returns a text in the page's language: `t('common.level', { n: 3 })` is "LEVEL 3". */
  const t = (key: TextKey, values?: TextValues): string => fillPlaceholders(findText(key) ?? key, values);

  /** Returns the key of the plural form for a count. Only needed for `tInto`; use `tn` for plain texts. */
  const getPluralKey = (key: PluralKey, count: number): TextKey =>
    (findPluralKey(texts, key, selectPlural(count)) ??
      findPluralKey(english, key, count === 1 ? 'one' : 'other') ??
      key) as TextKey;

  /** Returns a text that depends on a count: `tn('gift_vote.votes', 2)` is "2 VOTES". */
  const tn = (key: PluralKey, count: number, values: TextValues = {}): string =>
    t(getPluralKey(key, count), { ...values, count: values.count ?? count });

  /**
   * Returns whether a setting has the default text of any language. Older versions of Studio wrote the
   * default into the URL. It must then be translated, as if the streamer had typed nothing.
   */
  const isDefaultText = (value: string, key: TextKey): boolean =>
    getAllLanguages().some((each) => each?.[key] === value);

  /** Translates a setting if it has the default text `key` in any language. */
  const translateIfDefault = (value: string, key: TextKey): string =>
    isDefaultText(value, key) ? t(key) : value;

  /** Returns the text that the streamer has typed for a setting, or the default text `key`. */
  const text = (param: string, key: TextKey, values?: TextValues): string => {
    const typedText = urlParams.get(param);
    return !typedText || isDefaultText(typedText, key) ? t(key, values) : typedText;
  };

  /** Like `text`, but if the streamer has cleared the field, returns "" and not the default text. */
  const title = (param: string, key: TextKey, values?: TextValues): string =>
    urlParams.get(param) === '' ? '' : text(param, key, values);

  let findDefaultName: ReturnType<typeof createDefaultNameParser> | undefined;
  /**
   * Translates a prize's name if it is one of Studio's ready-made names, in any language: "Nothing" is
   * "Niete" on a German page. Other names are returned unchanged.
   */
  const translateDefaultName = (name: string): string => {
    if (!name || typeof name !== 'string') return name;
    findDefaultName ??= createDefaultNameParser(getAllLanguages(), english);
    const defaultName = findDefaultName(name);
    return defaultName ? t(defaultName.key as TextKey, { n: defaultName.prizeNumber }) : name;
  };

  return { findText, t, getPluralKey, tn, text, title, stock: translateDefaultName, translateIfDefault };
};

const catalogue = (globalThis as { WKI18N?: Catalogue }).WKI18N;

/** Creates the text functions for another language than the page's, for instance for a subtitle. */
export const createTranslator = (code: LanguageCode) =>
  createTranslatorFrom(code, catalogue?.catalogs ?? {}, params);
export const { findText, t, getPluralKey, tn, text, title, stock, translateIfDefault } =
  createTranslator(lang);
