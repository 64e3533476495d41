import type { LanguageCode } from '../../../shared/languages.ts';
import type en from './en.json';

/** Every text that a widget draws, by key. A plural key appears without its form: see `PluralKey`. */
export type TextKey = keyof typeof en;

/**
 * A text that depends on a count, such as `gift_vote.votes` of `gift_vote.votes.one` and `.other`. One whose words suit
 * nearly any count is plain, with its form for one beside it: `common.coins` and `common.coins.one`.
 */
export type PluralKey = TextKey extends infer K ? (K extends `${infer Base}.one` ? Base : never) : never;

export type Texts = Readonly<Record<string, string>>;

/** What the catalogue script publishes as `WKI18N`. Studio reads the same script for its defaults. */
export interface Catalogue {
  v: 1;
  langs: readonly LanguageCode[];
  catalogs: Readonly<Partial<Record<LanguageCode, Texts>>>;
}
