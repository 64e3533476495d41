import { expect, test } from 'vitest';
import {
  type Side,
  getWinStreakShownWithFlame,
  getLeader,
  createScoreOfBothTeams,
  addWinToScore,
} from './score.ts';

test.each<[string, Side[], object]>([
  ['at the start, no team leads', [], { wins: [0, 0], leader: null, streaks: [0, 0] }],
  ['the winner of the first round leads', [0], { wins: [1, 0], leader: 0, streaks: [0, 0] }],
  ['in a tie, no team leads', [0, 1], { wins: [1, 1], leader: null, streaks: [0, 0] }],
  ['three won rounds in a row light a flame', [1, 0, 0, 0], { wins: [3, 1], leader: 0, streaks: [3, 0] }],
  ['a fourth one makes the flame larger', [0, 0, 0, 0], { wins: [4, 0], leader: 0, streaks: [4, 0] }],
  ['a win of the other team puts the flame out', [0, 0, 0, 1], { wins: [3, 1], leader: 0, streaks: [0, 0] }],
])('%s', (_, rounds, expected) => {
  const score = rounds.reduce(addWinToScore, createScoreOfBothTeams(0, 0));
  expect({
    wins: score.wins,
    leader: getLeader(score),
    streaks: [getWinStreakShownWithFlame(score, 0), getWinStreakShownWithFlame(score, 1)],
  }).toEqual(expected);
});
