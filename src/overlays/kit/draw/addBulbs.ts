/**
 * Puts `n` marquee lights on an ellipse in a `wk-bulbs` element, the first one at the top. `inset` moves them
 * inwards, in percent of the element's size.
 */
export const addBulbs = (
  host: HTMLElement | null | undefined,
  n: number,
  { period = 1000, inset = 0 }: { period?: number; inset?: number } = {},
): void => {
  host?.append(
    ...Array.from({ length: n }, (_, i) => {
      const bulb = document.createElement('b');
      const angle = (i / n) * 2 * Math.PI - Math.PI / 2;
      bulb.style.left = `${50 + Math.cos(angle) * (50 - inset)}%`;
      bulb.style.top = `${50 + Math.sin(angle) * (50 - inset)}%`;
      bulb.style.setProperty('--d', `${((i % 2) * period) / 2}ms`);
      bulb.style.animationDuration = `${period}ms`;
      return bulb;
    }),
  );
};
