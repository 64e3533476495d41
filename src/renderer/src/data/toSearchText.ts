/**
 * A text as every search compares it: capitals count as small letters, and the Turkish İ, I, ı and i as one, so that
 * "indirilenler" finds "İndirilenler". What only keeps a line from breaking doesn't count.
 */
export const toSearchText = (text: string): string =>
  text.replaceAll(/[İIı]/g, 'i').replaceAll('\u00A0', ' ').replaceAll('\u2060', '').toLowerCase();
