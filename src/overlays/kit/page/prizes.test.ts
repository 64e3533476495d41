import { expect, test } from 'vitest';
import { prizeColors } from './prizes.ts';

test('no two neighbors on the ring share a color', () => {
  for (let n = 2; n <= 16; n++) {
    const colors = prizeColors(Array.from({ length: n }, () => ''));
    expect(colors.filter((color, i) => color === colors[(i + 1) % n])).toEqual([]);
  }
  expect(prizeColors(['', '#2fbf71', '', ''])).toEqual(['#e8453c', '#2fbf71', '#1cb0f6', '#8b5cf6']);
});
