import type { RandomSource } from '../../kit/kit.ts';

/**
 * The symbols on a reel's drum: the index of the prize at each position. Between two spins, the payline is at
 * position 0, and only the positions around it are stored.
 */
export type Strip = Map<number, number>;

/**
 * How many positions above and below the payline must be filled: the visible ones, and one more because the
 * reel overshoots its stop.
 */
const VISIBLE_REACH = 3;

const pickPrize = (
  prizeCount: number,
  random: RandomSource,
  avoid: readonly (number | undefined)[],
): number => {
  const allPrizes = Array.from({ length: prizeCount }, (_, i) => i);
  const allowedPrizes = allPrizes.filter((i) => !avoid.includes(i));
  const candidates = allowedPrizes.length > 0 ? allowedPrizes : allPrizes;
  return candidates[Math.floor(random() * candidates.length) % candidates.length] ?? 0;
};

/**
 * Creates the symbols that a reel shows before the first spin: the emblem on the payline, between other
 * prizes.
 */
export const createIdleStrip = (prizeCount: number, emblem: number, random: RandomSource): Strip => {
  const strip: Strip = new Map([[0, emblem]]);
  const fillPosition = (position: number, ...neighbors: number[]): void => {
    const avoid = neighbors.map((neighbor) => strip.get(neighbor));
    strip.set(position, pickPrize(prizeCount, random, avoid));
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
export const fillStrip = (
  strip: Strip,
  startPosition: number,
  stopPosition: number,
  winner: number,
  prizeCount: number,
  random: RandomSource,
): void => {
  for (let position = startPosition - VISIBLE_REACH; position <= startPosition + VISIBLE_REACH; position++) {
    if (!strip.has(position)) strip.set(position, pickPrize(prizeCount, random, []));
  }
  for (
    let position = startPosition + VISIBLE_REACH + 1;
    position <= stopPosition + VISIBLE_REACH;
    position++
  ) {
    const previousPrize = strip.get(position - 1);
    const avoid = Math.abs(position - stopPosition) === 1 ? [previousPrize, winner] : [previousPrize];
    strip.set(position, position === stopPosition ? winner : pickPrize(prizeCount, random, avoid));
  }
};

/**
 * Renumbers the positions, so that the payline is at 0 again. Otherwise, the numbers would grow during the
 * whole stream.
 */
export const rebase = (strip: Strip, paylinePosition: number): Strip =>
  new Map(
    Array.from({ length: 2 * VISIBLE_REACH + 1 }, (_, i) => i - VISIBLE_REACH).flatMap((offset) => {
      const prize = strip.get(paylinePosition + offset);
      return prize === undefined ? [] : [[offset, prize] as const];
    }),
  );
