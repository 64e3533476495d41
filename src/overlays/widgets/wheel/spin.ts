import { type RandomSource, ease, pickWeighted } from '../../kit/kit.ts';

// Angles are in degrees, clockwise. The wheel turns anticlockwise, so its rotation only ever decreases. At
// the rotation 0, wedge 0 starts under the pointer. With six wedges, wedge 1 starts there at -60, and wedge 2
// at -120.

export interface Spin {
  /** The number of the wedge that wins. */
  winner: number;
  /** The rotation at the start and at the end. */
  from: number;
  to: number;
  /** How far the wheel turns past its final position before it swings back, in degrees. */
  overshoot: number;
}

export const SETTLE_MS = 700;

/** Returns the number of the wedge under the pointer. */
export const getWedgeAt = (rotation: number, wedges: number): number =>
  Math.floor((((-rotation % 360) + 360) % 360) / (360 / wedges)) % wedges;

/**
 * Picks the winning wedge at random, by weight, and then where in this wedge the wheel stops. It never stops
 * close to an edge, where viewers could think that the other wedge has won.
 */
export const planSpin = (weights: readonly number[], random: RandomSource, from: number): Spin => {
  const wedgeAngle = 360 / weights.length;
  const winner = pickWeighted(weights, random);
  const stop = winner * wedgeAngle + wedgeAngle * (0.24 + random() * 0.52);
  const turns = 5 + Math.floor(random() * 3);
  const fullTurns = Math.max(0, Math.ceil((-stop - from) / 360 + turns));
  return { winner, from, to: -stop - 360 * fullTurns, overshoot: Math.min(5, wedgeAngle * 0.18) };
};

/**
 * The wheel slows down evenly, and so do the clicks of its pegs. In the end, it swings back to its final
 * position.
 */
export const getRotation = ({ from, to, overshoot }: Spin, ms: number, spinMs: number): number => {
  if (ms < spinMs) return from + (to - overshoot - from) * ease.outQuad(Math.max(0, ms) / spinMs);
  const settleShare = (ms - spinMs) / SETTLE_MS;
  if (settleShare >= 1) return to;
  return to - overshoot * Math.exp(-4.4 * settleShare) * Math.cos(2.6 * Math.PI * settleShare);
};
