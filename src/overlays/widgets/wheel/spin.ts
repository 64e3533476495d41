import { type RandomSource, ease, pickWeighted } from '../../kit/kit.ts';

/*
 * Angles are degrees, clockwise. The wheel turns the other way, so its rotation only ever falls: wedge 0 begins under
 * the pointer at rotation 0, and the next wedges follow as the rotation sinks.
 */

export interface Spin {
  /** The winning wedge */
  winner: number;
  from: number;
  to: number;
  /** How far the wheel runs past its stop before it rocks back */
  overshoot: number;
}

export const SETTLE_MS = 700;

/** Which wedge is under the pointer. */
export const getWedgeAt = (rotation: number, wedges: number): number =>
  Math.floor((((-rotation % 360) + 360) % 360) / (360 / wedges)) % wedges;

/** Draws the winner first and then where it stops: away from the dividers, where a viewer could see another winner. */
export const planSpin = (weights: readonly number[], random: RandomSource, from: number): Spin => {
  const wedgeAngle = 360 / weights.length;
  const winner = pickWeighted(weights, random);
  const stop = winner * wedgeAngle + wedgeAngle * (0.24 + random() * 0.52);
  const turns = 5 + Math.floor(random() * 3);
  const fullTurns = Math.max(0, Math.ceil((-stop - from) / 360 + turns));
  return { winner, from, to: -stop - 360 * fullTurns, overshoot: Math.min(5, wedgeAngle * 0.18) };
};

/** Friction alone slows the wheel, so the clicks of its pegs thin out evenly; then it rocks back onto its stop. */
export const getRotation = ({ from, to, overshoot: over }: Spin, ms: number, spinMs: number): number => {
  if (ms < spinMs) return from + (to - over - from) * ease.outQuad(Math.max(0, ms) / spinMs);
  const settleShare = (ms - spinMs) / SETTLE_MS;
  if (settleShare >= 1) return to;
  return to - over * Math.exp(-4.4 * settleShare) * Math.cos(2.6 * Math.PI * settleShare);
};
