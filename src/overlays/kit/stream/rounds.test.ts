import { expect, test } from 'vitest';
import { createRounds } from './rounds.ts';

test('a gift that comes while a result is shown counts in the next round', () => {
  const rounds = createRounds<{ who: string; test?: boolean }>();
  expect(rounds.end()).toBe(false);
  expect(rounds.addOrKeepForNextRound({ who: 'mia' })).toBe(true);
  expect([rounds.end(), rounds.end(), rounds.finishedCount(), rounds.isTest()]).toEqual([
    true,
    false,
    1,
    false,
  ]);

  expect(rounds.addOrKeepForNextRound({ who: 'lou' })).toBe(false);
  expect(rounds.addOrKeepForNextRound({ who: 'tester', test: true })).toBe(false);
  const waitingEvents = rounds.prepareNextRound();
  expect([waitingEvents.map(({ who }) => who), rounds.phase(), rounds.isTest()]).toEqual([
    ['lou', 'tester'],
    'idle',
    false,
  ]);

  expect(waitingEvents.map(rounds.addOrKeepForNextRound)).toEqual([true, true]);
  expect([rounds.phase(), rounds.isTest()]).toEqual(['live', true]);
  rounds.end();
  expect([rounds.prepareNextRound(), rounds.addOrKeepForNextRound({ who: 'mia' }), rounds.isTest()]).toEqual([
    [],
    true,
    false,
  ]);
});
