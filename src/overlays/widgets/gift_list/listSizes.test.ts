import { expect, test } from 'vitest';
import { getListSizes } from './listSizes.ts';

test.each([
  [312, 3, false, { gap: 6, row: 96, picture: 88, letters: 44 }],
  [312, 3, true, { gap: 6, row: 96, picture: 75, letters: 44 }],
  [312, 8, false, { gap: 6, row: 33, picture: 30, letters: 17 }],
])('sizes in a list of %i px with %i rows, with plates: %s', (height, rows, hasPlates, sizes) => {
  expect(getListSizes(height, { rows, size: 44, plate: hasPlates })).toEqual(sizes);
});
