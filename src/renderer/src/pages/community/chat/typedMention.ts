/** A mention that is being typed, such as "@Ma". It ends at the caret. */
export interface TypedMention {
  /** The position of the "@" in the text. */
  start: number;
  query: string;
}

export function findTypedMention(text: string, caret: number): TypedMention | null {
  const [, query] = /(?<![A-Za-z0-9_.@])@([^\s@]{0,24})$/.exec(text.slice(0, caret)) ?? [];
  return query === undefined ? null : { start: caret - query.length - 1, query };
}

const MAX_SUGGESTIONS = 6;

export function suggestNames(names: readonly string[], query: string, myName: string | null): string[] {
  const lowerQuery = query.toLowerCase();
  return names
    .filter((name) => {
      const lowerName = name.toLowerCase();
      return (
        lowerName !== myName?.toLowerCase() && lowerName !== lowerQuery && lowerName.startsWith(lowerQuery)
      );
    })
    .slice(0, MAX_SUGGESTIONS);
}

/**
 * Replaces the typed mention with the chosen name and a space. Example with "|" as the caret: "hi @Ma|rio",
 * "Mario" → "hi @Mario |". Only the rest of the same name is removed after the caret, because a Japanese or
 * Chinese sentence continues without a space.
 */
export function insertMention(
  text: string,
  caret: number,
  { start }: TypedMention,
  name: string,
): { text: string; caret: number } {
  const textAfterCaret = text.slice(caret);
  const typedLength = caret - start - 1;
  let matchingLength = 0;
  while (
    typedLength + matchingLength < name.length &&
    textAfterCaret[matchingLength]?.toLowerCase() === name[typedLength + matchingLength]?.toLowerCase()
  )
    matchingLength++;
  const textBeforeCaret = `${text.slice(0, start)}@${name} `;
  return {
    text: textBeforeCaret + textAfterCaret.slice(matchingLength).replace(/^ /, ''),
    caret: textBeforeCaret.length,
  };
}
