import type { LanguageCode } from '../../../shared/languages.ts';
import type en from './en.json';

/** The keys of all texts, with those of each plural form, such as `gift_vote.votes.one`. */
export type TextKey = keyof typeof en;

/**
 * The key of a text that depends on a count, without the plural form. There are two kinds:
 * - `gift_vote.votes` stands for the texts `gift_vote.votes.one` and `gift_vote.votes.other`.
 * - `common.coins` is itself a text, for every count but 1, which has the text `common.coins.one`.
 */
export type PluralKey = TextKey extends infer K ? (K extends `${infer Base}.one` ? Base : never) : never;

export type Texts = Readonly<Record<string, string>>;

/**
 * The global `WKI18N`, which `_i18n.script.ts` sets. Studio loads this script, too, to show a widget's
 * default texts.
 */
export interface Catalogue {
  v: 1;
  langs: readonly LanguageCode[];
  catalogs: Readonly<Partial<Record<LanguageCode, Texts>>>;
}
