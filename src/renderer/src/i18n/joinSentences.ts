/** Texts one behind another. A full-width stop brings its own blank. */
export const joinSentences = (...texts: readonly (string | false)[]) =>
  texts
    .filter(Boolean)
    .join(' ')
    .replaceAll(/(?<=[。！？]) /g, '');
