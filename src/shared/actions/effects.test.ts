import { expect, test } from 'vitest';
import { amountCapFor } from './amountCaps.ts';
import { defaultAmountFor, effectGroupOf, effectSignFor } from './effects.ts';

test('each effect has a group, a sign and an initial amount', () => {
  expect((['build', 'destroy', 'steal', 'reset'] as const).map(effectGroupOf)).toEqual([
    'help',
    'hurt',
    'special',
    'special',
  ]);
  expect(effectSignFor('damage', 'kite-loop')).toBe('−');
  expect(effectSignFor('damage', 'cut-the-lot')).toBe('+');
  expect(effectSignFor('heal', 'cut-the-lot')).toBe('−');
  expect(defaultAmountFor('reset')).toBeNull();
  expect(defaultAmountFor('trigger', { amount: 3 })).toBe(3);
  expect(defaultAmountFor('damage', {})).toBe(10);
  expect([amountCapFor('trivia-comet'), amountCapFor('kite-loop'), amountCapFor()]).toEqual([
    15, 1_000_000, 1_000_000,
  ]);
});
