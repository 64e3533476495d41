import { bulbs, reducedMotion } from '../../kit/kit.ts';

export interface Lamps {
  /** Every other lamp is lit, in turns of `ms` */
  blink(ms: number): void;
  stop(): void;
}

/**
 * The marquee lamps around the rim. A timer switches them: as style animations they would cost every frame as much as
 * the rest of the spin.
 */
export const marqueeLamps = (host: HTMLElement): Lamps => {
  let timer = 0;
  bulbs(host, 18, { inset: 1.5 });
  return {
    blink(ms) {
      clearInterval(timer);
      if (!reducedMotion()) timer = window.setInterval(() => host.classList.toggle('other'), ms);
    },
    stop: () => clearInterval(timer),
  };
};
