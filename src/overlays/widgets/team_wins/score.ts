export type Side = 0 | 1;

export interface Score {
  wins: readonly [number, number];
  /** Which team has won the last rounds, and how many of them in a row. */
  run: { side: Side | null; length: number };
}

/** From this number of won rounds in a row on, a team has a flame. */
const MIN_FLAME_STREAK = 3;

export const createScore = (left: number, right: number): Score => ({
  wins: [left, right],
  run: { side: null, length: 0 },
});

export const countWin = ({ wins: [left, right], run }: Score, side: Side): Score => ({
  wins: side === 0 ? [left + 1, right] : [left, right + 1],
  run: { side, length: run.side === side ? run.length + 1 : 1 },
});

/** Returns the leading team, or null in a tie. */
export const getLeader = ({ wins: [left, right] }: Score): Side | null =>
  left === right ? null : left > right ? 0 : 1;

/** Returns how many rounds the team has won in a row, or 0 if these are too few for a flame. */
export const getFlameStreak = ({ run }: Score, side: Side): number =>
  run.side === side && run.length >= MIN_FLAME_STREAK ? run.length : 0;
