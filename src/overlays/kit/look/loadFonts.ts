/**
 * Loads the kit's web fonts when the page starts. Browsers only load a font once some text uses it. A widget
 * that is hidden between its animations has no text before the first one, which would then start without
 * words.
 */
export const loadFonts = (): void => {
  for (const font of ['Fredoka', 'Luckiest Guy']) {
    document.fonts?.load(`700 1em '${font}'`).catch(() => {});
  }
};
