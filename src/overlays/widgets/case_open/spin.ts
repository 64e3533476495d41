import { type RandomGenerator, pickWeighted } from '../../kit/kit.ts';

/**
 * How many cards the strip has, and which of them wins. Some more cards follow behind the winning one,
 * because the strip runs a little too far before it stops.
 */
export const CARD_COUNT = 64;
export const WINNER_INDEX = 56;
/** How long the strip takes to spring back to its final position, in ms. */
export const SETTLE_MS = 480;

export interface CaseSpinResult {
  /** The index of the prize that wins. */
  winnerIndex: number;
  /**
   * Where the marker stops on the winning card, from 0 to 1. It is never near an edge, where viewers couldn't
   * see which card has won.
   */
  stopPositionOnCard: number;
}

/** Picks which prize wins, and where the marker stops on its card. */
export const pickCaseSpinResult = (weights: readonly number[], random: RandomGenerator): CaseSpinResult => ({
  winnerIndex: pickWeighted(weights, random),
  stopPositionOnCard: 0.32 + 0.36 * random(),
});

export interface CardStripMovement {
  /** How far the strip has moved when it stops, in px. Negative, because it moves to the left. */
  negativeEndOffset: number;
  /** How far the strip runs past its final position before it springs back, in px. */
  overshootPx: number;
}

/**
 * Returns how far the strip has moved after `elapsedMs`. For `spinMs` it gets slower and slower, and then it
 * springs back to its final position.
 */
export const getCardStripOffset = (
  { negativeEndOffset, overshootPx }: CardStripMovement,
  elapsedMs: number,
  spinMs: number,
): number => {
  if (elapsedMs < spinMs) {
    const progress = Math.max(0, elapsedMs) / spinMs;
    return (negativeEndOffset - overshootPx) * progress * (2 - progress);
  }
  const progress = (elapsedMs - spinMs) / SETTLE_MS;
  return progress >= 1
    ? negativeEndOffset
    : negativeEndOffset - overshootPx * Math.exp(-4.6 * progress) * Math.cos(2.4 * Math.PI * progress);
};
