import { createElement } from '../../kit/kit.ts';

export interface EndlessStripOptions {
  /** The width of all cards with their gaps, in px of the board. */
  allCardsWidth: number;
  /** In px of the board per second. */
  speed: number;
}

/**
 * Creates a strip of cards that scrolls without an end. It repeats all cards as often as the view needs, and
 * once more. When the strip has moved by the width of all cards, it jumps back to its start, which looks the
 * same.
 */
export const createEndlessStrip = (
  createAllCards: () => HTMLElement[],
  { allCardsWidth, speed }: EndlessStripOptions,
) => {
  const strip = createElement('div', 'strip ticking');
  const view = createElement('div', 'view', strip);
  let shownRepetitions = 0;

  return {
    view,
    fill(width: number): void {
      view.style.width = `${width}px`;
      const neededRepetitions = Math.ceil(width / allCardsWidth) + 1;
      if (neededRepetitions === shownRepetitions) return;
      shownRepetitions = neededRepetitions;
      strip.style.setProperty('--shift', `${-allCardsWidth}px`);
      strip.style.animationDuration = `${allCardsWidth / speed}s`;
      strip.replaceChildren(...Array.from({ length: neededRepetitions }, createAllCards).flat());
    },
  };
};
