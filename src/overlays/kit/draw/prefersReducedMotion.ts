let answer: boolean | undefined;

/**
 * Whether the system asks for reduced motion. Widgets then still show everything, but move less. Read once,
 * on first use, because `matchMedia` makes the browser calculate the page's styles.
 */
export const prefersReducedMotion = (): boolean =>
  (answer ??= globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false);
