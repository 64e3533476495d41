import { type RandomSource, pickWeighted } from '../../kit/kit.ts';

/** The strip, and the card on it that a run ends on: the rest is room to run past it. */
export const CARDS = 64;
export const WINNER_AT = 56;
export const SETTLE_MS = 480;

export interface Run {
  /** Which prize wins */
  winner: number;
  /** Where the marker stops on its card, as a share of the card's width: never quite at an edge */
  within: number;
}

export const drawRun = (weights: readonly number[], chance: RandomSource): Run => ({
  winner: pickWeighted(weights, chance),
  within: 0.32 + 0.36 * chance(),
});

export interface Way {
  /** px that the strip has moved when it stands */
  to: number;
  /** How far it runs past that before it springs back */
  over: number;
}

/** Friction alone slows the strip; then it springs back onto its stop. */
export const offsetAt = ({ to, over }: Way, ms: number, spinMs: number): number => {
  if (ms < spinMs) {
    const share = Math.max(0, ms) / spinMs;
    return (to - over) * share * (2 - share);
  }
  const share = (ms - spinMs) / SETTLE_MS;
  return share >= 1 ? to : to - over * Math.exp(-4.6 * share) * Math.cos(2.4 * Math.PI * share);
};
