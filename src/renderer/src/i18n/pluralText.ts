import type { TextKey } from './textKeys.ts';
import type { TextValues, Translator } from './translator.ts';

/**
 * What the keys of a pair of texts begin with: `league.day` for `league.dayOne` and `league.dayOther`. The text for one
 * may also stand beside a plain one, as `league.groupSizeOne` beside `league.groupSize`.
 */
export type PluralKey = {
  [Key in TextKey]: Key extends `${infer Start}One`
    ? Start | `${Start}Other` | `${Start}Many` extends infer Plural
      ? Plural & TextKey extends never
        ? never
        : Start
      : never
    : never;
}[TextKey];

/** The text for one, or the one for several; `count` fills their placeholder unless `values` does. */
export function pluralText(t: Translator, start: PluralKey, count: number, values?: TextValues): string {
  const several = [`${start}Other`, `${start}Many`].find((key) => t.has(key)) ?? start;
  const key = count === 1 ? `${start}One` : several;
  return t.has(key) ? t(key, { count, ...values }) : key;
}
