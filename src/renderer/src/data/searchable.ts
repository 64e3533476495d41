/**
 * A text as every search compares it, as long as it was: capitals count as small letters, and the Turkish İ, I, ı and i
 * as one, so that "indirilenler" finds "İndirilenler".
 */
export const searchable = (text: string): string => text.replaceAll(/[İIı]/g, 'i').toLowerCase();
