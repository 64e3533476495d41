/**
 * A text as every search compares it, as long as it was: capitals count as small letters, and the Turkish İ, I, ı and i
 * as one, so that "indirilenler" finds "İndirilenler". A blank is a blank, also where no line may break.
 */
export const searchable = (text: string): string =>
  text.replaceAll(/[İIı]/g, 'i').replaceAll('\u00A0', ' ').toLowerCase();
