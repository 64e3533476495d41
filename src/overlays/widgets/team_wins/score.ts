export type Side = 0 | 1;

export interface Score {
  wins: readonly [number, number];
  /** Whose rounds in a row, and how many: since the page opened */
  run: { side: Side | null; length: number };
}

/** From so many rounds in a row on, a team is on fire. */
const MIN_FLAME_STREAK = 3;

export const createScore = (left: number, right: number): Score => ({
  wins: [left, right],
  run: { side: null, length: 0 },
});

export const countWin = ({ wins: [left, right], run }: Score, side: Side): Score => ({
  wins: side === 0 ? [left + 1, right] : [left, right + 1],
  run: { side, length: run.side === side ? run.length + 1 : 1 },
});

/** Null on a tie */
export const getLeader = ({ wins: [left, right] }: Score): Side | null =>
  left === right ? null : left > right ? 0 : 1;

/** A team's rounds in a row, once they are worth a flame; else 0 */
export const getFlameStreak = ({ run }: Score, side: Side): number =>
  run.side === side && run.length >= MIN_FLAME_STREAK ? run.length : 0;
