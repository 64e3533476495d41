import type { RandomSource } from '../../kit/kit.ts';

/** Which prize lies where on a reel's drum. Only the places around the payline are kept between pulls. */
export type Strip = Map<number, number>;

/** Symbols that can be seen on either side of the payline, and one more for the settling reel */
const REACH = 3;

const pick = (count: number, chance: RandomSource, avoid: readonly (number | undefined)[]): number => {
  const all = Array.from({ length: count }, (_, i) => i);
  const free = all.filter((i) => !avoid.includes(i));
  const from = free.length > 0 ? free : all;
  return from[Math.floor(chance() * from.length) % from.length] ?? 0;
};

/** The machine at rest: what it advertises on the payline, and other neighbours on each reel. */
export const restingStrip = (count: number, emblem: number, chance: RandomSource): Strip => {
  const strip: Strip = new Map([[0, emblem]]);
  const fill = (place: number, ...avoid: number[]): void => {
    const beside = avoid.map((other) => strip.get(other));
    strip.set(place, pick(count, chance, beside));
  };
  fill(-1, 0);
  fill(1, 0, -1);
  fill(-2, -1);
  fill(2, 1);
  return strip;
};

/**
 * Fills the drum from what shows now to the winner. Its neighbours are others on every reel: only the payline shows
 * three alike.
 */
export const fillStrip = (
  strip: Strip,
  from: number,
  on: number,
  winner: number,
  count: number,
  chance: RandomSource,
): void => {
  for (let place = from - REACH; place <= from + REACH; place++) {
    if (!strip.has(place)) strip.set(place, pick(count, chance, []));
  }
  for (let place = from + REACH + 1; place <= on + REACH; place++) {
    const below = strip.get(place - 1);
    const avoid = Math.abs(place - on) === 1 ? [below, winner] : [below];
    strip.set(place, place === on ? winner : pick(count, chance, avoid));
  }
};

/** Counts the places from the payline again, so that they stay small over a whole broadcast. */
export const rebase = (strip: Strip, on: number): Strip =>
  new Map(
    Array.from({ length: 2 * REACH + 1 }, (_, i) => i - REACH).flatMap((place) => {
      const prize = strip.get(on + place);
      return prize === undefined ? [] : [[place, prize] as const];
    }),
  );
