/**
 * Fetches the kit's faces at once. The browser would wait for their first letter, and a widget that is away between its
 * moments has none yet: its first moment would begin without words, measured in another face.
 */
export const startFaces = (): void => {
  for (const face of ['Fredoka', 'Luckiest Guy']) {
    document.fonts?.load(`700 1em '${face}'`).catch(() => {});
  }
};
