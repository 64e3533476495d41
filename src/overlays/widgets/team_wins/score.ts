export type Side = 0 | 1;

export interface TeamScore {
  wins: readonly [number, number];
  /** Which team has won the last rounds, and how many of them in a row. */
  run: { side: Side | null; length: number };
}

/** From this number of won rounds in a row on, a team has a flame. */
const MIN_FLAME_STREAK = 3;

export const createTeamScore = (leftWins: number, rightWins: number): TeamScore => ({
  wins: [leftWins, rightWins],
  run: { side: null, length: 0 },
});

export const addWinToScore = (
  { wins: [left, right], run: previousStreak }: TeamScore,
  side: Side,
): TeamScore => ({
  wins: side === 0 ? [left + 1, right] : [left, right + 1],
  run: { side, length: previousStreak.side === side ? previousStreak.length + 1 : 1 },
});

/** Returns the leading team, or null in a tie. */
export const getLeader = ({ wins: [left, right] }: TeamScore): Side | null =>
  left === right ? null : left > right ? 0 : 1;

/** Returns how many rounds the team has won in a row, or 0 if these are too few for a flame. */
export const getStreakForFlame = ({ run: streak }: TeamScore, side: Side): number =>
  streak.side === side && streak.length >= MIN_FLAME_STREAK ? streak.length : 0;
