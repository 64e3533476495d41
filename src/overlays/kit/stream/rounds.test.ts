import { expect, test } from 'vitest';
import { rounds } from './rounds.ts';

test('a gift during a result counts in the next round, which takes its test with it', () => {
  const round = rounds<{ who: string; test?: boolean }>();
  expect(round.decide()).toBe(false);
  expect(round.take({ who: 'mia' })).toBe(true);
  expect([round.decide(), round.decide(), round.count(), round.isTest()]).toEqual([true, false, 1, false]);

  expect(round.take({ who: 'lou' })).toBe(false);
  expect(round.take({ who: 'tester', test: true })).toBe(false);
  const next = round.clear();
  expect([next.map(({ who }) => who), round.phase(), round.isTest()]).toEqual([
    ['lou', 'tester'],
    'idle',
    false,
  ]);

  expect(next.map(round.take)).toEqual([true, true]);
  expect([round.phase(), round.isTest()]).toEqual(['live', true]);
  round.decide();
  expect([round.clear(), round.take({ who: 'mia' }), round.isTest()]).toEqual([[], true, false]);
});
