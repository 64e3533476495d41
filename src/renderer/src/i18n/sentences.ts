/** Texts one behind another. A full-width stop brings its own blank. */
export const sentences = (...texts: readonly (string | false)[]) =>
  texts
    .filter(Boolean)
    .join(' ')
    .replaceAll(/(?<=[。！？]) /g, '');
