import { addBlinkingLights, prefersReducedMotion, repeatUnlessPaused } from '../../kit/kit.ts';

export interface MarqueeLamps {
  /** Lets the lamps blink: one half of them is lit for `halfPeriodMs`, and then the other half. */
  blink(halfPeriodMs: number): void;
  stop(): void;
}

/**
 * Light bulbs on the ellipse of a `wk-bulbs` element. They blink with a timer, because CSS animations would
 * cost processor time in every frame.
 */
export const createMarqueeLamps = (
  container: HTMLElement,
  count: number,
  insetPercent: number,
): MarqueeLamps => {
  let stop = () => {};
  addBlinkingLights(container, count, { inset: insetPercent });
  return {
    blink(halfPeriodMs) {
      stop();
      if (!prefersReducedMotion())
        stop = repeatUnlessPaused(halfPeriodMs, () => container.classList.toggle('other'));
    },
    stop: () => stop(),
  };
};
