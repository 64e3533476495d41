/*
 * Checks that a tally carries what lies beyond a target into later rounds, and that a round runs
 * no action if a test gift reached its target or the target was passed before the page was open.
 * The cases add amounts, then read the visible numbers through `describe` or walk through the
 * reached rounds with `endReachedRounds`. To imitate a page change, one tally's saved state is
 * restored into another, with the same settings or with new ones.
 */
import { expect, test } from 'vitest';
import { type GoalMode, type GoalTally, createGoalTally } from './goalTally.ts';

const describe = (tally: GoalTally) => ({
  number: tally.round(),
  shown: tally.getShownAmount(),
  target: tally.getTarget(),
});

/** Ends all rounds whose goal has been reached, and returns the rounds that run an action. */
const endReachedRounds = (tally: GoalTally): number[] => {
  const roundsWithAction = [];
  // A static goal stays reached because `startNextRound` does nothing there, so the limit of 10 is
  // what ends the loop.
  for (let i = 0; tally.isReached() && i < 10; i++) {
    // Ask before the round ends: afterwards, `canRunAction` answers for the next target.
    if (tally.canRunAction()) roundsWithAction.push(tally.round());
    tally.startNextRound();
  }
  return roundsWithAction;
};

test.each<[GoalMode, object, object]>([
  ['restart', { number: 1, shown: 1000, target: 1000 }, { number: 2, shown: 400, target: 1000 }],
  ['grow', { number: 1, shown: 1000, target: 1000 }, { number: 2, shown: 1400, target: 2000 }],
  ['static', { number: 1, shown: 1400, target: 1000 }, { number: 1, shown: 1400, target: 1000 }],
])('%s: the amount beyond the target isn’t lost', (mode, reachedRound, nextRound) => {
  const tally = createGoalTally({ goal: 1000, mode });
  tally.add(900);
  expect(tally.isReached()).toBe(false);
  tally.add(500);
  expect([tally.canRunAction(), tally.getBarShare(), describe(tally)]).toEqual([true, 1, reachedRound]);
  // Of the 1400, `restart` leaves 400 because the round now begins at 1000; `grow` keeps 1400 and
  // raises the target to 2000.
  tally.startNextRound();
  expect(describe(tally)).toEqual(nextRound);
});

test('a gift that is worth three targets reaches three goals', () => {
  const tally = createGoalTally({ goal: 1000, mode: 'restart' });
  tally.add(3000);
  expect(endReachedRounds(tally)).toEqual([1, 2, 3]);
  expect(describe(tally)).toEqual({ number: 4, shown: 0, target: 1000 });
});

test('neither the start count nor test gifts run an action, but later rounds do', () => {
  const tally = createGoalTally({ goal: 1000, mode: 'restart', start: 2500 });
  expect(endReachedRounds(tally)).toEqual([]);
  tally.add(300);
  // Covers 2800 to 3000. Round 3 ends at exactly 3000, so this test gift is what reaches it; round
  // 4 ends at 4000, beyond both the test and the start count.
  tally.add(200, true);
  expect(tally.canRunAction()).toBe(false);
  expect(endReachedRounds(tally)).toEqual([]);
  tally.add(1000);
  expect(endReachedRounds(tally)).toEqual([4]);
});

test.each<[GoalMode, object]>([
  ['restart', { number: 26, shown: 325, target: 1000 }],
  ['grow', { number: 26, shown: 25_325, target: 26_000 }],
  ['static', { number: 1, shown: 25_325, target: 1000 }],
])(
  '%s: a page that is opened late shows the right round, without actions for earlier ones',
  (mode, expectedTally) => {
    const tally = createGoalTally({ goal: 1000, mode });
    tally.skipTo(25_325);
    expect([describe(tally), tally.canRunAction()]).toEqual([expectedTally, false]);
    expect([tally.raiseTotalTo(25_340), tally.raiseTotalTo(25_000)]).toEqual([15, 0]);
    // Passes 26,000, where round 26 ends. The static target of 1000 stays below the skipped
    // 25,325, so it still runs no action.
    tally.raiseTotalTo(26_010);
    expect(endReachedRounds(tally).slice(0, 1)).toEqual(mode === 'static' ? [] : [26]);
  },
);

test.each<[string, GoalMode, number, GoalMode, number, object]>([
  ['the settings are the same', 'restart', 1000, 'restart', 1000, { number: 3, shown: 300, target: 1000 }],
  ['the target is higher', 'restart', 1000, 'restart', 5000, { number: 3, shown: 300, target: 5000 }],
  ['the target is lower', 'restart', 1000, 'restart', 200, { number: 4, shown: 100, target: 200 }],
  ['the target now grows', 'restart', 1000, 'grow', 1000, { number: 3, shown: 2300, target: 3000 }],
  ['the target no longer grows', 'grow', 1000, 'restart', 1000, { number: 3, shown: 300, target: 1000 }],
  [
    'the goal is now static and already reached',
    'grow',
    1000,
    'static',
    2000,
    { number: 1, shown: 2300, target: 2000 },
  ],
])(
  'a new page continues from the saved tally and runs no action for earlier rounds: %s',
  (_, mode, goal, newMode, newGoal, expectedTally) => {
    const previousTally = createGoalTally({ goal, mode });
    previousTally.add(2300);
    endReachedRounds(previousTally);
    const tally = createGoalTally({ goal: newGoal, mode: newMode });
    tally.restore(previousTally.save());
    expect([describe(tally), tally.canRunAction()]).toEqual([expectedTally, false]);
    // Fills even the goal of 5000, towards which 300 is already counted. The static target of 2000
    // lies below the restored total of 2300, so it stays quiet.
    tally.add(5000);
    expect(tally.canRunAction()).toBe(newMode !== 'static');
  },
);

test.each<GoalMode>(['restart', 'grow'])(
  '%s: goals that are reached but not celebrated yet run their actions on the page that continues',
  (mode) => {
    const previousTally = createGoalTally({ goal: 1000, mode });
    previousTally.add(1000, true);
    previousTally.add(3500);
    previousTally.startNextRound();
    const tally = createGoalTally({ goal: 1000, mode });
    tally.restore(previousTally.save());
    expect(endReachedRounds(tally)).toEqual([2, 3, 4]);
    // A different goal makes `restore` count everything up to 4500 as missed, so no round is left
    // to end.
    const tallyWithOtherGoal = createGoalTally({ goal: 900, mode });
    tallyWithOtherGoal.restore(previousTally.save());
    expect(endReachedRounds(tallyWithOtherGoal)).toEqual([]);
  },
);
