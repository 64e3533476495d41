import { addBulbs, prefersReducedMotion, repeatUnlessPaused } from '../../kit/kit.ts';

export interface Lamps {
  /** Every other lamp is lit, in turns of `ms` */
  blink(ms: number): void;
  stop(): void;
}

/**
 * Marquee lamps on the ellipse of a `wk-bulbs` element. A timer switches them: as style animations they would cost
 * every frame as much as the rest of a spin.
 */
export const marqueeLamps = (host: HTMLElement, count: number, inset: number): Lamps => {
  let stop = () => {};
  addBulbs(host, count, { inset });
  return {
    blink(ms) {
      stop();
      if (!prefersReducedMotion()) stop = repeatUnlessPaused(ms, () => host.classList.toggle('other'));
    },
    stop: () => stop(),
  };
};
