export const clamp = (value: number, least = 0, most = 1) => Math.min(most, Math.max(least, value));
/** Rises smoothly from 0 at `from` to 1 at `to`. If `from` is the larger one, it falls. */
export const smoothstep = (from: number, to: number, value: number) => {
  const share = clamp((value - from) / (to - from));
  return share * share * (3 - 2 * share);
};
export const mix = (from: number, to: number, share: number) => from + (to - from) * share;
/** A bellCurve curve: 1 at 0, and close to 0 at twice the width. */
export const bellCurve = (value: number, width: number) => Math.exp(-((value / width) ** 2));

/** Returns a generator of random numbers between 0 and 1. The same seed always gives the same numbers. */
export const createRandom = (seed: number) => (): number => (seed = (seed * 16807) % 2147483647) / 2147483647;
