/**
 * Adds `count` blinking lights to a `wk-bulbs` element, on an ellipse along its edge. `period` is the time
 * from one flash to the next, in ms. `inset` moves the lights inwards, in percent of the element's size.
 */
export const addBlinkingLights = (
  ringElement: HTMLElement | null | undefined,
  count: number,
  { period: periodMs = 1000, inset: insetPercent = 0 }: { period?: number; inset?: number } = {},
): void => {
  ringElement?.append(
    ...Array.from({ length: count }, (_, i) => {
      const light = document.createElement('b');
      const angle = (i / count) * 2 * Math.PI - Math.PI / 2;
      light.style.left = `${50 + Math.cos(angle) * (50 - insetPercent)}%`;
      light.style.top = `${50 + Math.sin(angle) * (50 - insetPercent)}%`;
      light.style.setProperty('--d', `${((i % 2) * periodMs) / 2}ms`);
      light.style.animationDuration = `${periodMs}ms`;
      return light;
    }),
  );
};
