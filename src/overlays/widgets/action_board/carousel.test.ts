import { expect, test } from 'vitest';
import { nextPage } from './carousel.ts';

test.each([
  [5, 3, [3, 5, 3, 5]],
  [6, 2, [2, 4, 6, 2]],
  [4, 1, [1, 2, 3, 4, 1]],
])('%i cards, %i at a time', (cards, show, pages) => {
  let first = 0;
  expect(pages.map(() => (first = nextPage(first, show, cards)))).toEqual(pages);
});
