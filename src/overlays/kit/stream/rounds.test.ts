import { expect, test } from 'vitest';
import { createRounds } from './rounds.ts';

test('a gift during a result counts in the next round, which takes its test with it', () => {
  const round = createRounds<{ who: string; test?: boolean }>();
  expect(round.end()).toBe(false);
  expect(round.accept({ who: 'mia' })).toBe(true);
  expect([round.end(), round.end(), round.count(), round.isTest()]).toEqual([true, false, 1, false]);

  expect(round.accept({ who: 'lou' })).toBe(false);
  expect(round.accept({ who: 'tester', test: true })).toBe(false);
  const next = round.reset();
  expect([next.map(({ who }) => who), round.phase(), round.isTest()]).toEqual([
    ['lou', 'tester'],
    'idle',
    false,
  ]);

  expect(next.map(round.accept)).toEqual([true, true]);
  expect([round.phase(), round.isTest()]).toEqual(['live', true]);
  round.end();
  expect([round.reset(), round.accept({ who: 'mia' }), round.isTest()]).toEqual([[], true, false]);
});
