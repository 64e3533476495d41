import { expect, test } from 'vitest';
import { type GoalMode, type GoalTally, goalTally } from './goalTally.ts';

const look = (tally: GoalTally) => ({
  number: tally.number(),
  shown: tally.shown(),
  target: tally.target(),
});

/** Celebrates until the next round is open, and says which of its rounds fire. */
const play = (tally: GoalTally): number[] => {
  const fires = [];
  for (let i = 0; tally.isMet() && i < 10; i++) {
    if (tally.isReal()) fires.push(tally.number());
    tally.next();
  }
  return fires;
};

test.each<[GoalMode, object, object]>([
  ['restart', { number: 1, shown: 1000, target: 1000 }, { number: 2, shown: 400, target: 1000 }],
  ['grow', { number: 1, shown: 1000, target: 1000 }, { number: 2, shown: 1400, target: 2000 }],
  ['static', { number: 1, shown: 1400, target: 1000 }, { number: 1, shown: 1400, target: 1000 }],
])('%s: what goes beyond the target is kept', (mode, met, after) => {
  const tally = goalTally({ goal: 1000, mode });
  tally.add(900);
  expect(tally.isMet()).toBe(false);
  tally.add(500);
  expect([tally.isReal(), tally.share(), look(tally)]).toEqual([true, 1, met]);
  tally.next();
  expect(look(tally)).toEqual(after);
});

test('one gift that is worth three targets meets three, each once', () => {
  const tally = goalTally({ goal: 1000, mode: 'restart' });
  tally.add(3000);
  expect(play(tally)).toEqual([1, 2, 3]);
  expect(look(tally)).toEqual({ number: 4, shown: 0, target: 1000 });
});

test('neither what the streamer began with nor a test fires, and the round after it does', () => {
  const tally = goalTally({ goal: 1000, mode: 'restart', start: 2500 });
  expect(play(tally)).toEqual([]);
  tally.add(300);
  tally.add(200, true);
  expect(tally.isReal()).toBe(false);
  expect(play(tally)).toEqual([]);
  tally.add(1000);
  expect(play(tally)).toEqual([4]);
});

test.each<[GoalMode, object]>([
  ['restart', { number: 26, shown: 325, target: 1000 }],
  ['grow', { number: 26, shown: 25_325, target: 26_000 }],
  ['static', { number: 1, shown: 25_325, target: 1000 }],
])('%s: a page that opens late finds the round in silence', (mode, found) => {
  const tally = goalTally({ goal: 1000, mode });
  tally.skipTo(25_325);
  expect([look(tally), tally.isReal()]).toEqual([found, false]);
  expect([tally.raiseTo(25_340), tally.raiseTo(25_000)]).toEqual([15, 0]);
  tally.raiseTo(26_010);
  expect(play(tally).slice(0, 1)).toEqual(mode === 'static' ? [] : [26]);
});

test.each<[string, GoalMode, number, GoalMode, number, object]>([
  ['a new name', 'restart', 1000, 'restart', 1000, { number: 3, shown: 300, target: 1000 }],
  [
    'a higher target keeps its round',
    'restart',
    1000,
    'restart',
    5000,
    { number: 3, shown: 300, target: 5000 },
  ],
  ['a lower target', 'restart', 1000, 'restart', 200, { number: 4, shown: 100, target: 200 }],
  ['a target that grows', 'restart', 1000, 'grow', 1000, { number: 3, shown: 2300, target: 3000 }],
  ['one that grew', 'grow', 1000, 'restart', 1000, { number: 3, shown: 300, target: 1000 }],
  ['a static one that is met by now', 'grow', 1000, 'static', 2000, { number: 1, shown: 2300, target: 2000 }],
])(
  'another page goes on after %s, and nothing that was reached fires',
  (_, mode, goal, newMode, newGoal, found) => {
    const old = goalTally({ goal, mode });
    old.add(2300);
    play(old);
    const tally = goalTally({ goal: newGoal, mode: newMode });
    tally.goOn(old.tell());
    expect([look(tally), tally.isReal()]).toEqual([found, false]);
    tally.add(5000);
    expect(tally.isReal()).toBe(newMode !== 'static');
  },
);

test.each<GoalMode>(['restart', 'grow'])(
  '%s: rounds that still wait for their celebration fire on the next page',
  (mode) => {
    const old = goalTally({ goal: 1000, mode });
    old.add(1000, true);
    old.add(3500);
    old.next();
    const tally = goalTally({ goal: 1000, mode });
    tally.goOn(old.tell());
    expect(play(tally)).toEqual([2, 3, 4]);
    const other = goalTally({ goal: 900, mode });
    other.goOn(old.tell());
    expect(play(other)).toEqual([]);
  },
);
