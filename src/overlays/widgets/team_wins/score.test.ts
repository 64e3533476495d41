import { expect, test } from 'vitest';
import { type Side, getFlameStreak, getLeader, createScore, countWin } from './score.ts';

test.each<[string, Side[], object]>([
  ['nobody leads at the start', [], { wins: [0, 0], leader: null, heat: [0, 0] }],
  ['the first round makes a leader', [0], { wins: [1, 0], leader: 0, heat: [0, 0] }],
  ['a tie has none', [0, 1], { wins: [1, 1], leader: null, heat: [0, 0] }],
  ['three in a row catch fire', [1, 0, 0, 0], { wins: [3, 1], leader: 0, heat: [3, 0] }],
  ['a fourth makes it larger', [0, 0, 0, 0], { wins: [4, 0], leader: 0, heat: [4, 0] }],
  ['the other team puts it out', [0, 0, 0, 1], { wins: [3, 1], leader: 0, heat: [0, 0] }],
])('%s', (_, rounds, expected) => {
  const score = rounds.reduce(countWin, createScore(0, 0));
  expect({ wins: score.wins, leader: getLeader(score), heat: [getFlameStreak(score, 0), getFlameStreak(score, 1)] }).toEqual(
    expected,
  );
});
