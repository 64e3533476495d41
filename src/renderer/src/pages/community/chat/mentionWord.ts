/** A mention that is being typed, such as "@Ma". It ends at the caret. */
export interface MentionWord {
  /** The position of the "@" in the text. */
  start: number;
  query: string;
}

export function mentionWordAt(text: string, caret: number): MentionWord | null {
  const [, query] = /(?<![A-Za-z0-9_.@])@([^\s@]{0,24})$/.exec(text.slice(0, caret)) ?? [];
  return query === undefined ? null : { start: caret - query.length - 1, query };
}

const MOST_SUGGESTED = 6;

export function suggestNames(names: readonly string[], query: string, myName: string | null): string[] {
  const wanted = query.toLowerCase();
  return names
    .filter((name) => {
      const known = name.toLowerCase();
      return known !== myName?.toLowerCase() && known !== wanted && known.startsWith(wanted);
    })
    .slice(0, MOST_SUGGESTED);
}

/**
 * Replaces the typed mention with the chosen name and a space. Example with "|" as the caret: "hi @Ma|rio",
 * "Mario" → "hi @Mario |". Only the rest of the same name is removed after the caret, because a Japanese or
 * Chinese sentence continues without a space.
 */
export function pickName(
  text: string,
  caret: number,
  { start }: MentionWord,
  name: string,
): { text: string; caret: number } {
  const rest = text.slice(caret);
  const typed = caret - start - 1;
  let same = 0;
  while (typed + same < name.length && rest[same]?.toLowerCase() === name[typed + same]?.toLowerCase())
    same++;
  const before = `${text.slice(0, start)}@${name} `;
  return { text: before + rest.slice(same).replace(/^ /, ''), caret: before.length };
}
