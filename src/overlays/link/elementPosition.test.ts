import { expect, test } from 'vitest';
import { mapAxis } from './elementPosition.ts';

test.each([
  ['at the start', 0, 300, 0],
  ['at the end', 660, 300, 1920 - 300 * 1.5],
  ['centered', 330, 300, (1920 - 300 * 1.5) / 2],
  ['as wide as the canvas', 0, 960, (1920 - 960 * 1.5) / 2],
  ['partly outside at the start', -20, 300, -30],
  ['partly outside at the end', 680, 300, 1920 - 300 * 1.5 + 30],
])('an element %s stays so in a wider window', (_, start, size, left) => {
  expect(mapAxis(start, size, 960, 1920, 1.5)).toBeCloseTo(left);
});
