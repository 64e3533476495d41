import type { LanguageCode } from '../../../shared/languages.ts';
import { params } from '../page/address.ts';
import type { Catalogue, PluralKey, TextKey, Texts } from './catalogue.ts';
import { lang, languageTag } from './language.ts';

/** What a text's placeholders are filled with. One without a value stays visible as written. */
export type Vars = Readonly<Record<string, string | number | null | undefined>>;

const PLACEHOLDER = /\{(\w+)\}/g;

const fill = (template: string, vars: Vars = {}): string =>
  template.replace(PLACEHOLDER, (whole, name: string) =>
    String((Object.hasOwn(vars, name) ? vars[name] : undefined) ?? whole),
  );

/** A language lacking a form takes its own `.other`, never another language's form. */
const pluralForm = (texts: Texts | undefined, key: string, form: string): string | undefined =>
  texts?.[`${key}.${form}`] ?? texts?.[`${key}.other`];

/** Made on the first plural: reading the rules is the slowest step of a page's start, and few pages need them. */
const pluralRules = (code: LanguageCode): ((count: number) => string) => {
  let rules: Intl.PluralRules | undefined;
  return (count) => {
    try {
      rules ??= new Intl.PluralRules(languageTag(code));
      return rules.select(count);
    } catch {
      return 'other';
    }
  };
};

/** Names that Studio fills prizes, cards and coin sides with. A streamer who kept one never chose its language. */
const isStock = (key: string): boolean =>
  (key.startsWith('prize.') && key !== 'prize.n') ||
  key.startsWith('demo.') ||
  ['gift_list.action', 'coin_flip.heads', 'coin_flip.tails'].includes(key);

/** The words of one language, and what tells a default from the streamer's own text. */
export const wordsIn = (
  code: LanguageCode,
  catalogs: Catalogue['catalogs'],
  settings: Pick<URLSearchParams, 'get'>,
) => {
  const own = catalogs[code];
  const english = catalogs.en;
  /** Asked for late: the catalogue script unpacks a language when somebody reads it. */
  const everyLanguage = () => Object.values(catalogs);
  const formOf = pluralRules(code);

  const lookup = (key: string): string | undefined => own?.[key] ?? english?.[key];

  const t = (key: TextKey, vars?: Vars): string => fill(lookup(key) ?? key, vars);

  const tn = (key: PluralKey, count: number, vars: Vars = {}): string => {
    const found =
      pluralForm(own, key, formOf(count)) ?? pluralForm(english, key, count === 1 ? 'one' : 'other');
    return fill(found ?? key, { ...vars, count: vars.count ?? count });
  };

  /** Studio once wrote its defaults into addresses: a value that is a default in any language follows this one. */
  const isDefault = (value: string, key: TextKey): boolean =>
    everyLanguage().some((texts) => texts?.[key] === value);

  const text = (param: string, key: TextKey, vars?: Vars): string => {
    const typed = settings.get(param);
    return !typed || isDefault(typed, key) ? t(key, vars) : typed;
  };

  const title = (param: string, key: TextKey, vars?: Vars): string =>
    settings.get(param) === '' ? '' : text(param, key, vars);

  let names: Map<string, TextKey> | undefined;
  let numbered: (readonly [before: string, after: string])[] = [];
  const learnStock = (): Map<string, TextKey> => {
    numbered = everyLanguage()
      .map((texts) => (texts?.['prize.n'] ?? '').split('{n}'))
      .flatMap(([before = '', after, ...more]) =>
        after === undefined || more.length > 0 ? [] : [[before, after] as const],
      );
    const keys = Object.keys(english ?? {}).filter(isStock);
    return new Map(
      everyLanguage().flatMap((texts) =>
        keys.flatMap((key) => (texts?.[key] ? [[texts[key], key as TextKey] as const] : [])),
      ),
    );
  };

  const stock = (name: string): string => {
    if (!name || typeof name !== 'string') return name;
    names ??= learnStock();
    const key = names.get(name);
    if (key) return t(key);
    for (const [before, after] of numbered) {
      if (name.length <= before.length + after.length) continue;
      if (!name.startsWith(before) || !name.endsWith(after)) continue;
      const middle = name.slice(before.length, name.length - after.length);
      if (/^[0-9]{1,3}$/.test(middle)) return t('prize.n', { n: Number(middle) });
    }
    return name;
  };

  return { lookup, t, tn, text, title, stock };
};

const published = (globalThis as { WKI18N?: Catalogue }).WKI18N;

export const { lookup, t, tn, text, title, stock } = wordsIn(lang, published?.catalogs ?? {}, params);
