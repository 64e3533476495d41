/**
 * Joins sentences with spaces and skips those that are `false` or empty. No space follows the wide 。！？ of
 * Chinese and Japanese.
 */
export const joinSentences = (...texts: readonly (string | false)[]) =>
  texts
    .filter(Boolean)
    .join(' ')
    .replaceAll(/(?<=[。！？]) /g, '');
