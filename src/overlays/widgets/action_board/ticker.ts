import { createElement } from '../../kit/kit.ts';

export interface TickerOptions {
  /** Of one whole set of cards, px of the board */
  setWidth: number;
  /** px of the board a second */
  speed: number;
}

/** One strip that runs past for ever: as many sets of cards as cover the view, and one that comes in behind them. */
export const ticker = (make: () => HTMLElement[], { setWidth, speed }: TickerOptions) => {
  const strip = createElement('div', 'strip ticking');
  const view = createElement('div', 'view', strip);
  let filled = 0;

  return {
    view,
    fill(width: number): void {
      view.style.width = `${width}px`;
      const sets = Math.ceil(width / setWidth) + 1;
      if (sets === filled) return;
      filled = sets;
      strip.style.setProperty('--shift', `${-setWidth}px`);
      strip.style.animationDuration = `${setWidth / speed}s`;
      strip.replaceChildren(...Array.from({ length: sets }, make).flat());
    },
  };
};
