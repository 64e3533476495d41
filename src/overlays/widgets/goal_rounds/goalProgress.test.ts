/*
 * Checks the arithmetic of goal rounds without a page or timers: amounts go in through `add`,
 * `skipTo` or `raiseTotalTo`, and the tests read back the round, the shown count and the target. A
 * helper plays the part of the page, ending reached rounds one by one and noting which may run an
 * action. The later tests hand the state from one progress object to another through `save` and
 * `restore`, with the same or with changed settings.
 */
import { expect, test } from 'vitest';
import { type GoalMode, type GoalProgress, createGoalProgress } from './goalProgress.ts';

const describe = (progress: GoalProgress) => ({
  number: progress.getRoundNumber(),
  shown: progress.getShownAmount(),
  target: progress.getTarget(),
});

/** Ends all rounds whose goal has been reached, and returns the rounds that run an action. */
const endReachedRounds = (progress: GoalProgress): number[] => {
  const roundsWithAction = [];
  // The limit of 10 ends the loop for `static`, where `startNextRound` does nothing and a reached
  // goal stays reached.
  for (let i = 0; progress.isReached() && i < 10; i++) {
    // Ask before `startNextRound`, which moves on to the next round's number and target.
    if (progress.canRunGoalAction()) roundsWithAction.push(progress.getRoundNumber());
    progress.startNextRound();
  }
  return roundsWithAction;
};

test.each<[GoalMode, object, object]>([
  ['restart', { number: 1, shown: 1000, target: 1000 }, { number: 2, shown: 400, target: 1000 }],
  ['grow', { number: 1, shown: 1000, target: 1000 }, { number: 2, shown: 1400, target: 2000 }],
  ['static', { number: 1, shown: 1400, target: 1000 }, { number: 1, shown: 1400, target: 1000 }],
])('%s: the amount beyond the target isn’t lost', (mode, reachedRound, nextRound) => {
  const progress = createGoalProgress({ goal: 1000, mode });
  progress.add(900);
  expect(progress.isReached()).toBe(false);
  progress.add(500);
  // The total is 1400. `static` shows all of it, while the other modes stop at the target of 1000
  // until the next round starts.
  expect([progress.canRunGoalAction(), progress.getFilledShare(), describe(progress)]).toEqual([
    true,
    1,
    reachedRound,
  ]);
  progress.startNextRound();
  expect(describe(progress)).toEqual(nextRound);
});

test('a gift that is worth three targets reaches three goals', () => {
  const progress = createGoalProgress({ goal: 1000, mode: 'restart' });
  progress.add(3000);
  // The rounds end at totals of 1000, 2000 and 3000. The third counts because meeting the target
  // exactly is enough.
  expect(endReachedRounds(progress)).toEqual([1, 2, 3]);
  expect(describe(progress)).toEqual({ number: 4, shown: 0, target: 1000 });
});

test('neither the start count nor test gifts run an action, but later rounds do', () => {
  const progress = createGoalProgress({ goal: 1000, mode: 'restart', start: 2500 });
  // The start count of 2500 covers the targets at 1000 and 2000, so rounds 1 and 2 end without an
  // action and round 3 begins with 500.
  expect(endReachedRounds(progress)).toEqual([]);
  progress.add(300);
  // This test gift takes the total from 2800 to 3000. Round 3's target lies at the end of that
  // range, which still belongs to the test gift.
  progress.add(200, true);
  expect(progress.canRunGoalAction()).toBe(false);
  expect(endReachedRounds(progress)).toEqual([]);
  progress.add(1000);
  expect(endReachedRounds(progress)).toEqual([4]);
});

test.each<[GoalMode, object]>([
  ['restart', { number: 26, shown: 325, target: 1000 }],
  ['grow', { number: 26, shown: 25_325, target: 26_000 }],
  ['static', { number: 1, shown: 25_325, target: 1000 }],
])(
  '%s: a page that is opened late shows the right round, without actions for earlier ones',
  (mode, expectedProgress) => {
    const progress = createGoalProgress({ goal: 1000, mode });
    progress.skipTo(25_325);
    // In `restart` and `grow`, no action may run because round 26 isn't full yet. In `static`, it
    // is because the target of 1000 lies below the skipped total.
    expect([describe(progress), progress.canRunGoalAction()]).toEqual([expectedProgress, false]);
    expect([progress.raiseTotalTo(25_340), progress.raiseTotalTo(25_000)]).toEqual([15, 0]);
    progress.raiseTotalTo(26_010);
    expect(endReachedRounds(progress).slice(0, 1)).toEqual(mode === 'static' ? [] : [26]);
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
  'a new page continues from the saved progress and runs no action for earlier rounds: %s',
  (_, mode, goal, newMode, newGoal, expectedProgress) => {
    const previousProgress = createGoalProgress({ goal, mode });
    previousProgress.add(2300);
    endReachedRounds(previousProgress);
    const progress = createGoalProgress({ goal: newGoal, mode: newMode });
    // With a lower target of 200, round 3 keeps its start at 2000. The 300 counted since then fill
    // one more round, which leaves 100 in round 4.
    progress.restore(previousProgress.save());
    expect([describe(progress), progress.canRunGoalAction()]).toEqual([expectedProgress, false]);
    progress.add(5000);
    expect(progress.canRunGoalAction()).toBe(newMode !== 'static');
  },
);

test.each<GoalMode>(['restart', 'grow'])(
  '%s: goals that are reached but not celebrated yet run their actions on the page that continues',
  (mode) => {
    const previousProgress = createGoalProgress({ goal: 1000, mode });
    // The test gift covers the target of round 1 only. The next gift brings the total to 4500,
    // enough for rounds 2 to 4.
    previousProgress.add(1000, true);
    previousProgress.add(3500);
    previousProgress.startNextRound();
    const progress = createGoalProgress({ goal: 1000, mode });
    progress.restore(previousProgress.save());
    expect(endReachedRounds(progress)).toEqual([2, 3, 4]);
    // With another goal, `restore` skips everything reached up to 4500, so the same saved state
    // yields no actions.
    const progressWithOtherGoal = createGoalProgress({ goal: 900, mode });
    progressWithOtherGoal.restore(previousProgress.save());
    expect(endReachedRounds(progressWithOtherGoal)).toEqual([]);
  },
);
