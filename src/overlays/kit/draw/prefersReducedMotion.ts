let isReduced: boolean | undefined;

/**
 * Returns whether the system is set to reduced motion. Widgets must then show the same, but with less
 * movement. The result is cached, because each call of `matchMedia` makes the browser recalculate the page's
 * styles.
 */
export const prefersReducedMotion = (): boolean =>
  (isReduced ??= globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false);
