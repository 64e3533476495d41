export const clamp = (value: number, least = 0, most = 1) => Math.min(most, Math.max(least, value));
/** From 0 at `from` to 1 at `to`, softly; also downwards */
export const step = (from: number, to: number, value: number) => {
  const share = clamp((value - from) / (to - from));
  return share * share * (3 - 2 * share);
};
export const mix = (from: number, to: number, share: number) => from + (to - from) * share;
export const bell = (value: number, width: number) => Math.exp(-((value / width) ** 2));

/** Numbers from 0 to 1 that are the same at each build */
export const chances = (seed: number) => (): number => (seed = (seed * 16807) % 2147483647) / 2147483647;
