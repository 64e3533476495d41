let answer: boolean | undefined;

/**
 * The viewer's system asks for less motion: moments still show, they only move less. Asked once, on first use,
 * because the question makes the browser work out the page's styles.
 */
export const reducedMotion = (): boolean =>
  (answer ??= globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false);
