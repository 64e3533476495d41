/**
 * Finds the character 0 and half emojis (unpaired surrogates) in JSON. `JSON.stringify` writes them as
 * escapes, such as "\u0000". It doesn't escape whole emojis.
 */
const REJECTED_ESCAPE = /\\u(?:0000|d[89a-f])/;

/**
 * Replaces characters that the account's database rejects: the character 0, and half emojis. A text ends with
 * half an emoji if it was cut in the middle of one. With a single such character, the database would reject
 * the whole document.
 */
export const toDatabaseSafeJson = (json: string): string =>
  // Check first: settings may be large, and hardly ever contain such a character.
  REJECTED_ESCAPE.test(json)
    ? json.replace(/\\(?:(u0000|ud[89a-f]..)|.)/g, (escape, rejectedEscape?: string) =>
        rejectedEscape ? '\uFFFD' : escape,
      )
    : json;
