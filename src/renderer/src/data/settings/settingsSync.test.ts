// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { chooseStep } from './settingsSync.ts';
import { timeAfter } from './syncStamps.ts';

const NEVER = { time: null, mark: null };

test.for([
  { what: 'met for the first time', remote: 5, mark: 'a', stamp: NEVER, step: 'apply' },
  { what: 'unknown to the account', remote: null, mark: 'a', stamp: NEVER, step: 'upload' },
  { what: 'newer in the account', remote: 9, mark: 'b', stamp: { time: 5, mark: 'a' }, step: 'apply' },
  { what: 'older in the account', remote: 3, mark: 'a', stamp: { time: 5, mark: 'a' }, step: 'upload' },
  { what: 'the same on both sides', remote: 5, mark: 'a', stamp: { time: 5, mark: 'a' }, step: 'none' },
  { what: 'changed here since', remote: 5, mark: 'b', stamp: { time: 5, mark: 'a' }, step: 'upload' },
  { what: 'damaged here', remote: 5, mark: null, stamp: { time: 9, mark: 'a' }, step: 'apply' },
  { what: 'damaged here only', remote: null, mark: null, stamp: NEVER, step: 'none' },
  { what: 'of no readable age', remote: Number.NaN, mark: 'a', stamp: { time: 5, mark: 'a' }, step: 'none' },
  { what: 'of no readable age, but new here', remote: Number.NaN, mark: 'a', stamp: NEVER, step: 'apply' },
])('a setting $what: $step', ({ remote, mark, stamp, step }) => {
  expect(chooseStep({ remote, mark, stamp })).toBe(step);
});

test('a slow clock never makes a change look older than what it changes', () => {
  const seen = Date.now() + 3_600_000;
  expect(Date.parse(timeAfter({ time: seen, mark: null }))).toBe(seen + 1);
});
