import { expect, test } from 'vitest';
import { listSizes } from './listSizes.ts';

test.each([
  [312, 3, false, { gap: 6, row: 96, picture: 88, letters: 44 }],
  [312, 3, true, { gap: 6, row: 96, picture: 75, letters: 44 }],
  [312, 8, false, { gap: 6, row: 33, picture: 30, letters: 17 }],
])('a list %i px high with %i rows, plates %s', (height, rows, plate, sizes) => {
  expect(listSizes(height, { rows, size: 44, plate })).toEqual(sizes);
});
