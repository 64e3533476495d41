import { expect, test } from 'vitest';
import { addDays } from '../../../src/shared/days.ts';
import { calculateProgress } from './weeks.ts';

const MONDAY = '2026-03-02';
/** Live days of each week since that Monday, and today in the last of them. */
const count = (days: number[], today = addDays(MONDAY, days.length * 7 - 1)) =>
  calculateProgress(
    days.flatMap((many, week) => Array.from({ length: many }, (_, day) => addDays(MONDAY, week * 7 + day))),
    () => 2,
    today,
  );

test.for([
  ['the week that runs can still be met', [2, 2, 1], { streak: 2, best: 2, savers: 0 }],
  ['one that is met counts at once', [2, 2, 2], { streak: 3, best: 3, savers: 0 }],
  ['a missed week ends the streak', [2, 2, 1, 2], { streak: 1, best: 2, savers: 0 }],
  ['four in a row bring a saver', [2, 2, 2, 2], { streak: 4, best: 4, savers: 1 }],
  ['which goes for a missed week', [2, 2, 2, 2, 0, 2], { streak: 5, best: 5, savers: 0 }],
  ['but not for two', [2, 2, 2, 2, 0, 0, 2], { streak: 1, best: 4, savers: 0 }],
  ['nobody holds more than two', Array(13).fill(3), { streak: 13, best: 13, savers: 2 }],
  ['nobody has streamed yet', [0], { streak: 0, best: 0, savers: 0 }],
] as const)('%s', ([, days, weeks]) => expect(count([...days])).toMatchObject(weeks));
