import type { EnglishTexts } from './englishTexts.d.ts';

/** The dotted paths of all values of type `Kind` in the tree `Node`, e.g. `login.title`. */
type PathsTo<Kind, Node, Path extends string = ''> = {
  [Name in keyof Node & string]: Node[Name] extends Kind
    ? `${Path}${Name}`
    : Node[Name] extends string | readonly unknown[]
      ? never
      : PathsTo<Kind, Node[Name], `${Path}${Name}.`>;
}[keyof Node & string];

/** The key of one text. A key that isn't in the English texts doesn't compile. */
export type TextKey = PathsTo<string, EnglishTexts>;
/** The key of a list of texts. */
export type ListKey = PathsTo<readonly unknown[], EnglishTexts>;

/**
 * The type of keys for `t.has`, `t.list` and `t.items`, which accept keys that may not exist. A template such
 * as `league.tiers.${tier}` is allowed if at least one existing key matches it. A misspelt key isn't.
 */
export type PossiblyMissingKey<Key extends string, Existing extends string> = [Key & Existing] extends [never]
  ? Existing
  : Key;
