import type { EnglishTexts } from './englishTexts.d.ts';

/** Every dotted path below `Node` that leads to a `Kind`. */
type PathsTo<Kind, Node, Path extends string = ''> = {
  [Name in keyof Node & string]: Node[Name] extends Kind
    ? `${Path}${Name}`
    : Node[Name] extends string | readonly unknown[]
      ? never
      : PathsTo<Kind, Node[Name], `${Path}${Name}.`>;
}[keyof Node & string];

/** The key of one text. What state and tables hold of a text is this. */
export type TextKey = PathsTo<string, EnglishTexts>;
export type ListKey = PathsTo<readonly unknown[], EnglishTexts>;

/**
 * Where a key may lead nowhere, one built from parts that only the running page knows passes too; a misspelt one
 * doesn't.
 */
export type CheckableKey<Key extends string, Known extends string> = [Key & Known] extends [never]
  ? Known
  : Key;
