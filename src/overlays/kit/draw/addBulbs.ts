/**
 * Adds `count` blinking lights to a `wk-bulbs` element, on an ellipse along its edge. `period` is the time
 * from one flash to the next, in ms. `inset` moves the lights inwards, in percent of the element's size.
 */
export const addBulbs = (
  container: HTMLElement | null | undefined,
  count: number,
  { period = 1000, inset = 0 }: { period?: number; inset?: number } = {},
): void => {
  container?.append(
    ...Array.from({ length: count }, (_, i) => {
      const bulb = document.createElement('b');
      const angle = (i / count) * 2 * Math.PI - Math.PI / 2;
      bulb.style.left = `${50 + Math.cos(angle) * (50 - inset)}%`;
      bulb.style.top = `${50 + Math.sin(angle) * (50 - inset)}%`;
      bulb.style.setProperty('--d', `${((i % 2) * period) / 2}ms`);
      bulb.style.animationDuration = `${period}ms`;
      return bulb;
    }),
  );
};
