import { createElement } from '../../kit/kit.ts';

/**
 * Returns the first cell of the next page.
 *
 * Example: with 5 cards, 3 at a time, the pages begin at cell 0, 3 and 5. Cells 5, 6 and 7 are copies of the
 * first three cards. When the strip has slid to them, it jumps back to cell 0, which looks the same.
 */
export const getNextPageStart = (firstCell: number, cellsPerPage: number, cardCount: number): number =>
  Math.min((firstCell >= cardCount ? 0 : firstCell) + cellsPerPage, cardCount);

/** How many cards are visible at once. */
type VisibleCardCount = number;
/** How long a page of cards is visible. */
type SecondsPerPage = number;

export interface CarouselOptions {
  show: VisibleCardCount;
  secs: SecondsPerPage;
  /** The distance from one cell to the next, in px of the board. */
  cellPitch: number;
  isColumn: boolean;
}

/**
 * Creates a carousel. It shows a few cards at a time, page after page, without an end. `createCell` creates
 * the cell of a card, and is called again for copies.
 */
export const createCarousel = (
  cardCount: number,
  createCell: (cardIndex: number) => HTMLElement,
  { show: visibleCards, secs: pageSeconds, cellPitch, isColumn }: CarouselOptions,
): HTMLElement => {
  const cellsPerPage = Math.min(visibleCards, cardCount);
  const hasPages = cardCount > cellsPerPage;
  const cells = Array.from({ length: cardCount + (hasPages ? cellsPerPage : 0) }, (_, i) =>
    createCell(i % cardCount),
  );
  const strip = createElement('div', 'strip', ...cells);
  const view = createElement('div', `view ${isColumn ? 'column' : ''}`, strip);
  view.style.setProperty('--seen', String(cellsPerPage));
  if (!hasPages) return view;

  let firstCell = 0;
  const moveTo = (cell: number, isSliding: boolean): void => {
    firstCell = cell;
    strip.classList.toggle('sliding', isSliding);
    strip.style.transform = `translate${isColumn ? 'Y' : 'X'}(${-cell * cellPitch}px)`;
    // Force a reflow. Otherwise the browser would combine this jump with the next slide, and animate both.
    strip.getBoundingClientRect();
  };
  const jumpToStart = (): void => {
    if (firstCell >= cardCount) moveTo(0, false);
  };
  strip.addEventListener('transitionend', (event) => {
    if (event.target === strip) jumpToStart();
  });
  setInterval(() => {
    // Jump back to the start here, too: `transitionend` may not come while the page is hidden.
    jumpToStart();
    moveTo(getNextPageStart(firstCell, cellsPerPage, cardCount), true);
  }, pageSeconds * 1000);
  return view;
};
