import { type RandomSource, pickWeighted } from '../../kit/kit.ts';

/**
 * How many cards the strip has, and which of them wins. Some more cards follow behind the winning one,
 * because the strip runs a little too far before it stops.
 */
export const CARD_COUNT = 64;
export const WINNER_INDEX = 56;
/** How long the strip takes to spring back to its end, in ms. */
export const SETTLE_MS = 480;

export interface SpinResult {
  /** The index of the prize that wins. */
  winner: number;
  /**
   * Where the marker stops on the winning card, from 0 to 1. It is never near an edge, where viewers couldn't
   * see which card has won.
   */
  stopShare: number;
}

/** Picks which prize wins, and where the marker stops on its card. */
export const pickSpinResult = (weights: readonly number[], random: RandomSource): SpinResult => ({
  winner: pickWeighted(weights, random),
  stopShare: 0.32 + 0.36 * random(),
});

export interface SpinPath {
  /** How far the strip has moved when it stops, in px. Negative, because it moves to the left. */
  endOffset: number;
  /** How far the strip runs beyond its end before it springs back, in px. */
  overshoot: number;
}

/**
 * Returns how far the strip has moved after `ms`. For `spinMs` it gets slower and slower, and then it springs
 * back to its end.
 */
export const getStripOffset = ({ endOffset, overshoot }: SpinPath, ms: number, spinMs: number): number => {
  if (ms < spinMs) {
    const progress = Math.max(0, ms) / spinMs;
    return (endOffset - overshoot) * progress * (2 - progress);
  }
  const progress = (ms - spinMs) / SETTLE_MS;
  return progress >= 1
    ? endOffset
    : endOffset - overshoot * Math.exp(-4.6 * progress) * Math.cos(2.4 * Math.PI * progress);
};
