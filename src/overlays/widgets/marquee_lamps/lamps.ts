import { bulbs, reducedMotion } from '../../kit/kit.ts';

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
  let timer = 0;
  bulbs(host, count, { inset });
  return {
    blink(ms) {
      clearInterval(timer);
      if (!reducedMotion()) timer = window.setInterval(() => host.classList.toggle('other'), ms);
    },
    stop: () => clearInterval(timer),
  };
};
