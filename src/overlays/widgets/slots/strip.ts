import type { RandomSource } from '../../kit/kit.ts';

/** Which prize lies where on a reel's drum. Only the places around the payline are kept between pulls. */
export type Strip = Map<number, number>;

/** Symbols that can be seen on either side of the payline, and one more for the settling reel */
const VISIBLE_REACH = 3;

const pickPrize = (prizeCount: number, random: RandomSource, avoid: readonly (number | undefined)[]): number => {
  const allPrizes = Array.from({ length: prizeCount }, (_, i) => i);
  const allowedPrizes = allPrizes.filter((i) => !avoid.includes(i));
  const candidates = allowedPrizes.length > 0 ? allowedPrizes : allPrizes;
  return candidates[Math.floor(random() * candidates.length) % candidates.length] ?? 0;
};

/** The machine at rest: what it advertises on the payline, and other neighbours on each reel. */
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
 * Fills the drum from what shows now to the winner. Its neighbours are others on every reel: only the payline shows
 * three alike.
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
  for (let position = startPosition + VISIBLE_REACH + 1; position <= stopPosition + VISIBLE_REACH; position++) {
    const previousPrize = strip.get(position - 1);
    const avoid = Math.abs(position - stopPosition) === 1 ? [previousPrize, winner] : [previousPrize];
    strip.set(position, position === stopPosition ? winner : pickPrize(prizeCount, random, avoid));
  }
};

/** Counts the places from the payline again, so that they stay small over a whole broadcast. */
export const rebase = (strip: Strip, paylinePosition: number): Strip =>
  new Map(
    Array.from({ length: 2 * VISIBLE_REACH + 1 }, (_, i) => i - VISIBLE_REACH).flatMap((offset) => {
      const prize = strip.get(paylinePosition + offset);
      return prize === undefined ? [] : [[offset, prize] as const];
    }),
  );
