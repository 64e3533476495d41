import { createElement } from '../../kit/kit.ts';

/** The first cell of the next page. Past the last card follow copies of the first ones, onto which a short page slides. */
export const nextPage = (first: number, show: number, cards: number): number =>
  Math.min((first >= cards ? 0 : first) + show, cards);

export interface CarouselOptions {
  show: number;
  secs: number;
  /** From one cell to the next, px of the board */
  pitch: number;
  isColumn: boolean;
}

/** Shows a few cells at a time, page after page, without an end. `make` builds the cell of a card anew. */
export const carousel = (
  cards: number,
  make: (card: number) => HTMLElement,
  { show, secs, pitch, isColumn }: CarouselOptions,
): HTMLElement => {
  const seen = Math.min(show, cards);
  const isPaging = cards > seen;
  const cells = Array.from({ length: cards + (isPaging ? seen : 0) }, (_, i) => make(i % cards));
  const strip = createElement('div', 'strip', ...cells);
  const view = createElement('div', `view ${isColumn ? 'column' : ''}`, strip);
  view.style.setProperty('--seen', String(seen));
  if (!isPaging) return view;

  let first = 0;
  const moveTo = (cell: number, isSliding: boolean): void => {
    first = cell;
    strip.classList.toggle('sliding', isSliding);
    strip.style.transform = `translate${isColumn ? 'Y' : 'X'}(${-cell * pitch}px)`;
    // The jump has to be there before the next slide starts from it.
    strip.getBoundingClientRect();
  };
  const jumpBack = (): void => {
    if (first >= cards) moveTo(0, false);
  };
  strip.addEventListener('transitionend', (event) => {
    if (event.target === strip) jumpBack();
  });
  setInterval(() => {
    // A hidden page never hears of a slide's end.
    jumpBack();
    moveTo(nextPage(first, seen, cards), true);
  }, secs * 1000);
  return view;
};
