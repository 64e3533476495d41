import { expect, test } from 'vitest';
import { parseNumber } from './parseNumber.ts';

test.for([
  ['10.000', Infinity, 10_000],
  ['1.000', 1000, 1000],
  ['33,333', 1000, 33.333],
  ['0,5', 1000, 0.5],
  ['0.125', 1000, 0.125],
  ['1,000.50', Infinity, 1000.5],
  ['1.000,500', Infinity, 1000.5],
  ['1.234.567,8', Infinity, 1_234_567.8],
  ['２,５', 1000, 2.5],
  ['0', 1000, 0],
  ['2.01k', 3600, 2010],
  ['150%', 1000, 150],
  ['10 min', 1000, 10],
  ['100 diamonds', 1000, 100],
  ['2k diamonds', Infinity, 2000],
  ['50 Wolken', 1000, 50],
  ['100 m', Infinity, 100_000_000],
  ['$50', 1000, 50],
  ['diamonds', 1000, Number.NaN],
  ['-3', 1000, Number.NaN],
  ['', 1000, Number.NaN],
] as [string, number, number][])('"%s" with the maximum %d is read as %d', ([typed, max, number]) =>
  expect(parseNumber(typed, max)).toBe(number),
);

test.for(['-1', '−1', ' -1 '])('"%s" is accepted if the minimum is negative', (typed) =>
  expect(parseNumber(typed, Infinity, -1)).toBe(-1),
);
