import { expect, test } from 'vitest';
import { createRounds } from './rounds.ts';

test('a gift that comes while a result is shown counts in the next round', () => {
  const rounds = createRounds<{ who: string; test?: boolean }>();
  expect(rounds.end()).toBe(false);
  expect(rounds.accept({ who: 'mia' })).toBe(true);
  expect([rounds.end(), rounds.end(), rounds.count(), rounds.isTest()]).toEqual([true, false, 1, false]);

  expect(rounds.accept({ who: 'lou' })).toBe(false);
  expect(rounds.accept({ who: 'tester', test: true })).toBe(false);
  const waitingEvents = rounds.reset();
  expect([waitingEvents.map(({ who }) => who), rounds.phase(), rounds.isTest()]).toEqual([
    ['lou', 'tester'],
    'idle',
    false,
  ]);

  expect(waitingEvents.map(rounds.accept)).toEqual([true, true]);
  expect([rounds.phase(), rounds.isTest()]).toEqual(['live', true]);
  rounds.end();
  expect([rounds.reset(), rounds.accept({ who: 'mia' }), rounds.isTest()]).toEqual([[], true, false]);
});
