import type { TextKey } from './textKeys.ts';
import type { TextValues, Translator } from './translator.ts';

/**
 * The common beginning of the keys of a singular and a plural text. Examples:
 * - `league.day` for `league.dayOne` and `league.dayOther`
 * - `league.groupSize` for `league.groupSizeOne` and `league.groupSize`
 */
export type PluralKey = {
  [Key in TextKey]: Key extends `${infer Prefix}One`
    ? Prefix | `${Prefix}Other` | `${Prefix}Many` extends infer Plural
      ? Plural & TextKey extends never
        ? never
        : Prefix
      : never
    : never;
}[TextKey];

/**
 * Returns the singular text if `count` is 1, otherwise the plural text. The placeholder `{count}` is filled
 * with `count`, unless `values` has another value for it.
 */
export function pluralText(t: Translator, keyPrefix: PluralKey, count: number, values?: TextValues): string {
  const pluralKey = [`${keyPrefix}Other`, `${keyPrefix}Many`].find((key) => t.has(key)) ?? keyPrefix;
  const key = count === 1 ? `${keyPrefix}One` : pluralKey;
  return t.has(key) ? t(key, { count, ...values }) : key;
}
