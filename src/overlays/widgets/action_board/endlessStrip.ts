import { createElement } from '../../kit/kit.ts';

export interface EndlessStripOptions {
  /** The width of a series, i.e. of all cards with their gaps, in px of the board. */
  allCardsWidth: number;
  /** In px of the board per second. */
  speed: number;
}

/**
 * Creates a strip of cards that scrolls without an end. It has as many series of all cards as the view needs,
 * and one more. When the strip has moved by one series, it starts again from the beginning, which looks the
 * same.
 */
export const createEndlessStrip = (createAllCells: () => HTMLElement[], { allCardsWidth: seriesWidth, speed }: EndlessStripOptions) => {
  const strip = createElement('div', 'strip ticking');
  const view = createElement('div', 'view', strip);
  let shownRepetitions = 0;

  return {
    view,
    fill(width: number): void {
      view.style.width = `${width}px`;
      const neededRepetitions = Math.ceil(width / seriesWidth) + 1;
      if (neededRepetitions === shownRepetitions) return;
      shownRepetitions = neededRepetitions;
      strip.style.setProperty('--shift', `${-seriesWidth}px`);
      strip.style.animationDuration = `${seriesWidth / speed}s`;
      strip.replaceChildren(...Array.from({ length: neededRepetitions }, createAllCells).flat());
    },
  };
};
