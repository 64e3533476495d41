/**
 * The colors for prizes without one of their own, in this order. Neighbors remain distinguishable even if the
 * video is strongly compressed.
 */
export const PRIZE_COLORS = [
  '#e8453c',
  '#f5a524',
  '#2fbf71',
  '#1cb0f6',
  '#8b5cf6',
  '#ec4899',
  '#14b8a6',
  '#f97316',
] as const;

/** The colors of heads and tails. */
export const COIN_COLORS = ['#ffc23d', '#e8453c'] as const;

/** The symbols of the slot machine. Each is the name of a picture in `art/slots`. */
export const SLOT_SYMBOLS = ['cherry', 'bell', 'seven', 'gem', 'star', 'crown', 'clover', 'heart'] as const;

/**
 * Returns the color of each prize. `chosen`: the streamer's colors, "" for none. Prizes without a color get
 * one that differs from their neighbors', because the prizes may form a ring.
 */
export const assignPrizeColors = (chosen: readonly string[]): string[] => {
  const colors: string[] = [];
  for (const [i, ownColor] of chosen.entries()) {
    const neighborColors = [colors[i - 1], i > 0 && i === chosen.length - 1 ? colors[0] : undefined];
    const freeColor = PRIZE_COLORS.map((_, k) => PRIZE_COLORS[(i + k) % PRIZE_COLORS.length]).find(
      (color) => !neighborColors.includes(color),
    );
    colors.push(ownColor || freeColor || PRIZE_COLORS[0]);
  }
  return colors;
};

/** The rarities, from common to mythic. `name` is a key of the overlay texts. */
export const RARITIES = [
  { name: 'case_open.common', color: '#8fa3b8' },
  { name: 'case_open.uncommon', color: '#4b8bf5' },
  { name: 'case_open.rare', color: '#8b5cf6' },
  { name: 'case_open.epic', color: '#e055c8' },
  { name: 'case_open.legendary', color: '#e8453c' },
  { name: 'case_open.mythic', color: '#ffc72e' },
] as const;

/**
 * Returns how rare each prize is, from 0 for the most common ones to 5. A prize with half the highest weight
 * has 1, with a quarter 2. The names of the prizes don't matter, so a celebration never promises more than
 * the odds.
 */
export const getRaritySteps = (weights: readonly number[]): number[] => {
  const highestWeight = Math.max(0, ...weights);
  return weights.map((weight) =>
    highestWeight > 0
      ? Math.min(5, Math.max(0, Math.round(-Math.log2(Math.max(weight, 0.0001) / highestWeight))))
      : 0,
  );
};
