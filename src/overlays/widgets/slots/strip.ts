import type { RandomGenerator } from '../../kit/kit.ts';

/**
 * The symbols on a reel's drum: the index of the prize at each position. Between two spins, the payline is at
 * position 0, and only the positions around it are stored.
 */
export type ReelStrip = Map<number, number>;

/**
 * How many positions above and below the payline must be filled: the visible ones, and one more because the
 * reel overshoots its stop.
 */
const FILLED_PER_SIDE = 3;

const pickPrize = (
  prizeCount: number,
  random: RandomGenerator,
  avoidedPrizes: readonly (number | undefined)[],
): number => {
  const allPrizes = Array.from({ length: prizeCount }, (_, i) => i);
  const allowedPrizes = allPrizes.filter((i) => !avoidedPrizes.includes(i));
  const candidates = allowedPrizes.length > 0 ? allowedPrizes : allPrizes;
  return candidates[Math.floor(random() * candidates.length) % candidates.length] ?? 0;
};

/**
 * Creates the symbols that a reel shows before the first spin: the given prize on the payline, between other
 * prizes.
 */
export const createInitialStrip = (
  prizeCount: number,
  paylinePrizeIndex: number,
  random: RandomGenerator,
): ReelStrip => {
  const strip: ReelStrip = new Map([[0, paylinePrizeIndex]]);
  const fillPosition = (position: number, ...neighbors: number[]): void => {
    const avoidedPrizes = neighbors.map((neighbor) => strip.get(neighbor));
    strip.set(position, pickPrize(prizeCount, random, avoidedPrizes));
  };
  fillPosition(-1, 0);
  fillPosition(1, 0, -1);
  fillPosition(-2, -1);
  fillPosition(2, 1);
  return strip;
};

/**
 * Fills the drum up to the position at which the reel will stop, and puts the winning prize there. The prizes
 * above and below it differ from the winner, so that three equal symbols can only be on the payline.
 */
export const fillStripForSpin = (
  strip: ReelStrip,
  startPosition: number,
  stopPosition: number,
  winnerIndex: number,
  prizeCount: number,
  random: RandomGenerator,
): void => {
  for (
    let position = startPosition - FILLED_PER_SIDE;
    position <= startPosition + FILLED_PER_SIDE;
    position++
  ) {
    if (!strip.has(position)) strip.set(position, pickPrize(prizeCount, random, []));
  }
  for (
    let position = startPosition + FILLED_PER_SIDE + 1;
    position <= stopPosition + FILLED_PER_SIDE;
    position++
  ) {
    const previousPrize = strip.get(position - 1);
    const avoidedPrizes =
      Math.abs(position - stopPosition) === 1 ? [previousPrize, winnerIndex] : [previousPrize];
    strip.set(
      position,
      position === stopPosition ? winnerIndex : pickPrize(prizeCount, random, avoidedPrizes),
    );
  }
};

/**
 * Renumbers the positions after a spin, so that the payline is at 0 again. Otherwise, the numbers would grow
 * during the whole stream.
 */
export const rebase = (strip: ReelStrip, paylinePosition: number): ReelStrip =>
  new Map(
    Array.from({ length: 2 * FILLED_PER_SIDE + 1 }, (_, i) => i - FILLED_PER_SIDE).flatMap((newPosition) => {
      const prize = strip.get(paylinePosition + newPosition);
      return prize === undefined ? [] : [[newPosition, prize] as const];
    }),
  );
