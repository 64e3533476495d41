/*
 * Checks how counted amounts turn into rounds, using plain numbers and no page. Each test feeds in
 * gifts or totals and compares the round, the shown count and the target. A helper moves through
 * the met rounds with `next` and collects the numbers of those for which `isReal` holds.
 */
import { expect, test } from 'vitest';
import { type GoalMode, type GoalRounds, goalRounds } from './goalRounds.ts';

const look = (rounds: GoalRounds) => ({
  number: rounds.number(),
  shown: rounds.shown(),
  target: rounds.target(),
});

/** Celebrates until the next round is open, and says which of its rounds fire. */
const play = (rounds: GoalRounds): number[] => {
  const fires = [];
  // A `static` goal is expected to look the same after `next`, so the limit of 10 makes sure that
  // the loop ends.
  for (let i = 0; rounds.isMet() && i < 10; i++) {
    // Read the number before `next`, while the met round is still the current one.
    if (rounds.isReal()) fires.push(rounds.number());
    rounds.next();
  }
  return fires;
};

test.each<[GoalMode, object, object]>([
  ['restart', { number: 1, shown: 1000, target: 1000 }, { number: 2, shown: 400, target: 1000 }],
  ['grow', { number: 1, shown: 1000, target: 1000 }, { number: 2, shown: 1400, target: 2000 }],
  ['static', { number: 1, shown: 1400, target: 1000 }, { number: 1, shown: 1400, target: 1000 }],
])('%s: what goes beyond the target is kept', (mode, met, after) => {
  const rounds = goalRounds({ goal: 1000, mode });
  rounds.add(900);
  expect(rounds.isMet()).toBe(false);
  rounds.add(500);
  expect([rounds.isReal(), rounds.share(), look(rounds)]).toEqual([true, 1, met]);
  rounds.next();
  expect(look(rounds)).toEqual(after);
});

test('one gift that is worth three targets meets three, each once', () => {
  const rounds = goalRounds({ goal: 1000, mode: 'restart' });
  rounds.add(3000);
  expect(play(rounds)).toEqual([1, 2, 3]);
  expect(look(rounds)).toEqual({ number: 4, shown: 0, target: 1000 });
});

test('neither what the streamer began with nor a test fires, and the round after it does', () => {
  // 2500 fills rounds 1 and 2 and leaves 500 in round 3. The 300 and the test's 200 complete that
  // round, and the last 1000 fills round 4.
  const rounds = goalRounds({ goal: 1000, mode: 'restart', start: 2500 });
  expect(play(rounds)).toEqual([]);
  rounds.add(300);
  rounds.add(200, true);
  expect(rounds.isReal()).toBe(false);
  expect(play(rounds)).toEqual([]);
  rounds.add(1000);
  expect(play(rounds)).toEqual([4]);
});

test.each<[GoalMode, object]>([
  ['restart', { number: 26, shown: 325, target: 1000 }],
  ['grow', { number: 26, shown: 25_325, target: 26_000 }],
  ['static', { number: 1, shown: 25_325, target: 1000 }],
])('%s: a page that opens late finds the round in silence', (mode, found) => {
  const rounds = goalRounds({ goal: 1000, mode });
  rounds.skipTo(25_325);
  expect([look(rounds), rounds.isReal()]).toEqual([found, false]);
  // The first call adds 25,340 - 25,325 = 15. The second total is lower than the present one, so
  // it adds nothing.
  expect([rounds.raiseTo(25_340), rounds.raiseTo(25_000)]).toEqual([15, 0]);
  rounds.raiseTo(26_010);
  expect(play(rounds).slice(0, 1)).toEqual(mode === 'static' ? [] : [26]);
});
