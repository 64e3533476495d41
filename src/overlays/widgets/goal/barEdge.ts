import { type BarMoveType, MOVE_MS } from '../goal_rounds/goalBar.ts';

/** The control points of the curve that moves the bar: `--ease` in the kit's stylesheet. */
const [CURVE_X1, CURVE_Y1, CURVE_X2, CURVE_Y2] = [0.22, 0.8, 0.28, 1] as const;

/** Returns a coordinate of the curve. `position` is how far the point lies along the curve, from 0 to 1. */
const bezier = (firstPoint: number, secondPoint: number, position: number): number =>
  3 * firstPoint * position * (1 - position) ** 2 +
  3 * secondPoint * position ** 2 * (1 - position) +
  position ** 3;

/**
 * Returns how far the bar has moved, from 0 to 1. `elapsedShare`: how much of the movement's time has passed,
 * from 0 to 1.
 */
export const getEasedProgress = (elapsedShare: number): number => {
  let low = 0;
  let high = 1;
  // Find the point of the curve that belongs to this time by bisection: there is no simple formula for it.
  for (let i = 0; i < 20; i++) {
    const middle = (low + high) / 2;
    if (bezier(CURVE_X1, CURVE_X2, middle) < elapsedShare) low = middle;
    else high = middle;
  }
  return bezier(CURVE_Y1, CURVE_Y2, high);
};

/** A movement of the bar from one amount to another. */
export interface BarMovement {
  /** Shares of the target, from 0 to 1. */
  fromShare: number;
  toShare: number;
  /** In ms of `performance.now()`. */
  startedAt: number;
  type: BarMoveType;
  /** How much the event has added, as a share of the target. */
  shareAddedByEvent: number;
}

export const getMovementEndTime = ({ startedAt, type }: BarMovement): number => startedAt + MOVE_MS[type];

/**
 * Returns where viewers see the end of the filled part at this time, as a share of the bar. The position is
 * calculated: measuring it in the page would cause a reflow in every frame.
 */
export const edgeAt = (movement: BarMovement, now: number): number => {
  const { fromShare, toShare, startedAt, type } = movement;
  if (now >= getMovementEndTime(movement)) return toShare;
  return fromShare + (toShare - fromShare) * getEasedProgress(Math.max(0, now - startedAt) / MOVE_MS[type]);
};
