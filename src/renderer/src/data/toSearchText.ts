/**
 * Converts a text so that searches can compare it. Letters become lower case, and the Turkish İ, I, ı and i
 * all become "i": "indirilenler" then finds "İndirilenler". No-break spaces become normal ones, and word
 * joiners are removed.
 */
export const toSearchText = (text: string): string =>
  text.replaceAll(/[İIı]/g, 'i').replaceAll('\u00A0', ' ').replaceAll('\u2060', '').toLowerCase();
