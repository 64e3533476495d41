/** The viewer's system asks for less motion: moments still show, they only move less. Read once. */
export const reducedMotion: boolean =
  globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false;
