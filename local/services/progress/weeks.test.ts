/*
 * Checks streaks and savers by giving `calculateProgress` generated live days. Each case lists
 * live days per week, which `calculate` turns into dates starting on that week's Monday, with a
 * fixed goal of 2 days.
 */
import { expect, test } from 'vitest';
import { addDays } from '../../../src/shared/days.ts';
import { calculateProgress } from './weeks.ts';

/**
 * Has to be a Monday, because the weeks are counted from it in steps of 7 days.
 */
const MONDAY = '2026-03-02';
/**
 * `days`: the number of live days in each week since `MONDAY`. By default, `today` is the Sunday of the last
 * of these weeks.
 */
const calculate = (days: number[], today = addDays(MONDAY, days.length * 7 - 1)) =>
  calculateProgress(
    days.flatMap((dayCount, week) =>
      Array.from({ length: dayCount }, (_, day) => addDays(MONDAY, week * 7 + day)),
    ),
    () => 2,
    today,
  );

// A week rescued by a saver doesn't add to the streak: in [2, 2, 2, 2, 0, 2] the fourth week earns
// the saver, the fifth spends it, and the sixth makes the streak 5. `toMatchObject` ignores
// further fields of the result.
test.for([
  [
    'this week keeps the streak, because it can still reach its goal',
    [2, 2, 1],
    { streak: 2, bestStreak: 2, streakSavers: 0 },
  ],
  [
    'this week counts as soon as it reaches its goal',
    [2, 2, 2],
    { streak: 3, bestStreak: 3, streakSavers: 0 },
  ],
  ['a missed week ends the streak', [2, 2, 1, 2], { streak: 1, bestStreak: 2, streakSavers: 0 }],
  [
    'four successful weeks in a row earn a saver',
    [2, 2, 2, 2],
    { streak: 4, bestStreak: 4, streakSavers: 1 },
  ],
  [
    'a saver is used up when a week fails, and keeps the streak',
    [2, 2, 2, 2, 0, 2],
    { streak: 5, bestStreak: 5, streakSavers: 0 },
  ],
  [
    'one saver isn’t enough for two failed weeks',
    [2, 2, 2, 2, 0, 0, 2],
    { streak: 1, bestStreak: 4, streakSavers: 0 },
  ],
  [
    'a streamer can have at most two savers',
    Array(13).fill(3),
    { streak: 13, bestStreak: 13, streakSavers: 2 },
  ],
  ['without any stream there is no streak', [0], { streak: 0, bestStreak: 0, streakSavers: 0 }],
] as const)('%s', ([, days, weeks]) => expect(calculate([...days])).toMatchObject(weeks));
