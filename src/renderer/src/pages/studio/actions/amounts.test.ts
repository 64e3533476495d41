import { expect, test } from 'vitest';
import { amountStepOf, parseAmount, parseNumber } from './amounts.ts';

test.for([
  ['1,000', 1000],
  ['1.000', 1000],
  ['1,5', 2],
  ['1.5k', 1500],
  ['1,5K', 1500],
  ['2.5m', 2_500_000],
  ['3b', 3_000_000_000],
  ['1.234k', 1234],
  ['1.2.3', 123],
  ['12 345', 12_345],
  ['12’345', 12_345],
  ['12_345', 12_345],
  ['1,234,567', 1_234_567],
  ['1,000.50', 1001],
  ['1.000,4', 1000],
  ['0.5', 1],
  ['0.4', null],
  ['0', null],
  ['k', null],
  ['.', null],
  ['', null],
  ['abc', null],
  ['$50', 50],
  ['x0', 1],
] as [string, number | null][])('"%s" is %s', ([typed, amount]) => expect(parseAmount(typed)).toBe(amount));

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
  ['diamonds', 1000, Number.NaN],
  ['-3', 1000, Number.NaN],
  ['', 1000, Number.NaN],
] as [string, number, number][])('"%s", of at most %d, is %d', ([typed, most, number]) =>
  expect(parseNumber(typed, most)).toBe(number),
);

test.for(['-1', '−1', ' -1 '])('"%s" is read where there can be less than 0', (typed) =>
  expect(parseNumber(typed, Infinity, -1)).toBe(-1),
);

test.for([
  [1, 1],
  [99, 1],
  [100, 10],
  [1_000, 100],
  [9_999, 100],
  [1_000_000_000, 100_000_000],
] as [number, number][])('%i goes up by %i', ([amount, step]) => expect(amountStepOf(amount)).toBe(step));
