import { expect, test } from 'vitest';
import { amountStepOf, parseAmount } from './amounts.ts';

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
  ['-2k', 2000],
  ['100 diamonds', 100],
  ['50 Wolken', 50],
  ['2k Wolken', 2000],
] as [string, number | null][])('"%s" is read as %s', ([typed, amount]) =>
  expect(parseAmount(typed)).toBe(amount),
);

test.for([
  [1, 1],
  [99, 1],
  [100, 10],
  [1_000, 100],
  [9_999, 100],
  [1_000_000_000, 100_000_000],
] as [number, number][])('a button changes %i by %i', ([amount, step]) =>
  expect(amountStepOf(amount)).toBe(step),
);
