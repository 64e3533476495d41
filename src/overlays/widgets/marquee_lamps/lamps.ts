import { addBulbs, prefersReducedMotion, repeatUnlessPaused } from '../../kit/kit.ts';

export interface MarqueeLamps {
  /** Lets the lamps blink: every `ms`, the two halves take turns. */
  blink(ms: number): void;
  stop(): void;
}

/**
 * Light bulbs on the ellipse of a `wk-bulbs` element. They blink with a timer, because CSS animations would
 * cost processor time in every frame.
 */
export const createMarqueeLamps = (container: HTMLElement, count: number, inset: number): MarqueeLamps => {
  let stop = () => {};
  addBulbs(container, count, { inset });
  return {
    blink(ms) {
      stop();
      if (!prefersReducedMotion()) stop = repeatUnlessPaused(ms, () => container.classList.toggle('other'));
    },
    stop: () => stop(),
  };
};
