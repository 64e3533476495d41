import { type RandomGenerator, ease, pickWeighted } from '../../kit/kit.ts';

// Angles are in degrees, clockwise. The wheel turns anticlockwise, so its rotation only ever decreases.
// Example with six wedges: wedge 0 begins under the pointer at the rotation 0, wedge 1 at -60, wedge 2 at
// -120.

export interface WheelSpin {
  /** The number of the wedge that wins. */
  winningWedge: number;
  /** The rotation at the start and at the end. */
  startRotation: number;
  endRotation: number;
  /** How far the wheel turns past its final position before it swings back, in degrees. */
  swingBackDegrees: number;
}

export const SETTLE_MS = 700;

/** Returns the number of the wedge under the pointer. */
export const getWedgeAt = (rotation: number, wedgeCount: number): number =>
  Math.floor((((-rotation % 360) + 360) % 360) / (360 / wedgeCount)) % wedgeCount;

/**
 * Picks the winning wedge at random, by weight, and then where in this wedge the wheel stops. It never stops
 * close to an edge, where viewers could think that the other wedge has won.
 */
export const planSpin = (
  weights: readonly number[],
  random: RandomGenerator,
  startRotation: number,
): WheelSpin => {
  const wedgeAngle = 360 / weights.length;
  const winningWedge = pickWeighted(weights, random);
  const stopAngle = winningWedge * wedgeAngle + wedgeAngle * (0.24 + random() * 0.52);
  const turns = 5 + Math.floor(random() * 3);
  const fullTurns = Math.max(0, Math.ceil((-stopAngle - startRotation) / 360 + turns));
  return {
    winningWedge,
    startRotation,
    endRotation: -stopAngle - 360 * fullTurns,
    swingBackDegrees: Math.min(5, wedgeAngle * 0.18),
  };
};

/**
 * Returns the wheel's rotation `elapsedMs` after the start of the spin. The wheel slows down evenly, and so
 * do the clicks of its pegs. In the end, it swings back to its final position.
 */
export const getRotation = (
  { startRotation, endRotation, swingBackDegrees }: WheelSpin,
  elapsedMs: number,
  spinMs: number,
): number => {
  if (elapsedMs < spinMs)
    return (
      startRotation +
      (endRotation - swingBackDegrees - startRotation) * ease.outQuad(Math.max(0, elapsedMs) / spinMs)
    );
  const settleShare = (elapsedMs - spinMs) / SETTLE_MS;
  if (settleShare >= 1) return endRotation;
  return (
    endRotation - swingBackDegrees * Math.exp(-4.4 * settleShare) * Math.cos(2.6 * Math.PI * settleShare)
  );
};
