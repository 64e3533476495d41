export type Side = 0 | 1;

/** Which team has won the last rounds, and how many of them in a row. */
interface WinStreak {
  side: Side | null;
  length: number;
}

export interface ScoreOfBothTeams {
  wins: readonly [number, number];
  run: WinStreak;
}

/** From this number of won rounds in a row on, a team has a flame. */
const MIN_FLAME_STREAK = 3;

export const createScoreOfBothTeams = (leftWins: number, rightWins: number): ScoreOfBothTeams => ({
  wins: [leftWins, rightWins],
  run: { side: null, length: 0 },
});

export const addWinToScore = (
  { wins: [left, right], run: previousStreak }: ScoreOfBothTeams,
  side: Side,
): ScoreOfBothTeams => ({
  wins: side === 0 ? [left + 1, right] : [left, right + 1],
  run: { side, length: previousStreak.side === side ? previousStreak.length + 1 : 1 },
});

/** Returns the leading team, or null in a tie. */
export const getLeader = ({ wins: [left, right] }: ScoreOfBothTeams): Side | null =>
  left === right ? null : left > right ? 0 : 1;

/** Returns how many rounds the team has won in a row, or 0 if these are too few for a flame. */
export const getWinStreakShownWithFlame = ({ run: streak }: ScoreOfBothTeams, side: Side): number =>
  streak.side === side && streak.length >= MIN_FLAME_STREAK ? streak.length : 0;
