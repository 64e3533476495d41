/** A 32-bit hash (FNV-1a) of the text's UTF-16 code units. */
export const hash = (text = ''): number => {
  let state = 2166136261;
  for (let i = 0; i < text.length; i++) {
    state = Math.imul(state ^ text.charCodeAt(i), 16777619);
  }
  return state >>> 0;
};

/** Like `Math.random`: returns a number from 0 up to, but not including, 1. */
export type RandomGenerator = () => number;

/**
 * Creates a random number generator (mulberry32). The same text always gives the same numbers. Use it for
 * every result that the widget draws, such as a prize: then all copies of the widget draw the same one, in
 * the capture window and in web sources.
 */
export const seedFrom = (seedText: string): RandomGenerator => {
  let state = hash(seedText);
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let t = state;
    t = Math.imul(t ^ (t >>> 15), t | 1);
    t ^= t + Math.imul(t ^ (t >>> 7), t | 61);
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
};

/**
 * Draws an index. Its weight says how likely it is: with the weights 1 and 3, index 1 comes three times as
 * often as index 0. An index with a weight of 0 is never drawn. If all weights are 0, all are equally likely.
 */
export const pickWeighted = (weights: readonly number[], random: RandomGenerator): number => {
  const validWeights = weights.map((weight) => Math.max(0, Number(weight) || 0));
  const total = validWeights.reduce((sum, weight) => sum + weight, 0);
  if (total === 0) return Math.min(validWeights.length - 1, Math.floor(random() * validWeights.length));
  let remaining = random() * total;
  let lastPossible = 0;
  for (const [index, weight] of validWeights.entries()) {
    if (remaining < weight) return index;
    remaining -= weight;
    if (weight > 0) lastPossible = index;
  }
  // Only reached because of rounding errors.
  return lastPossible;
};
