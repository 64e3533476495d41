/*
 * Feeds each page start into the next call. A start may equal the card count: with 5 cards, 3 at a
 * time, 5 follows 3, and then 3 comes again.
 */
import { expect, test } from 'vitest';
import { getNextPageStart } from './carousel.ts';

test.each([
  [5, 3, [3, 5, 3, 5]],
  [6, 2, [2, 4, 6, 2]],
  [4, 1, [1, 2, 3, 4, 1]],
])('%i cards, %i at a time', (cardCount, cellsPerPage, expectedStarts) => {
  let firstCell = 0;
  expect(
    expectedStarts.map(() => (firstCell = getNextPageStart(firstCell, cellsPerPage, cardCount))),
  ).toEqual(expectedStarts);
});
