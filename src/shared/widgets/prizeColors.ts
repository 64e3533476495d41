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
 * Returns the color of each prize. `chosenColors`: the streamer's colors, "" for none. Prizes without a color
 * get one that differs from those of their neighbors. The first and the last prize are neighbors, too, as on
 * a wheel.
 */
export const assignPrizeColors = (chosenColors: readonly string[]): string[] => {
  const colors: string[] = [];
  for (const [prizeIndex, ownColor] of chosenColors.entries()) {
    const neighborColors = [
      colors[prizeIndex - 1],
      prizeIndex > 0 && prizeIndex === chosenColors.length - 1 ? colors[0] : undefined,
    ];
    const freeColor = PRIZE_COLORS.map(
      (_, offset) => PRIZE_COLORS[(prizeIndex + offset) % PRIZE_COLORS.length],
    ).find((color) => !neighborColors.includes(color));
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
 * Returns how rare each prize is, as an index of `RARITIES`: 0 for the prize with the highest weight, 1 for a
 * prize with half that weight, 2 for a quarter, and so on, up to 5. Only the weights matter, not the names
 * that the streamer has given to the prizes.
 */
export const getRarityLevels = (prizeWeights: readonly number[]): number[] => {
  const highestWeight = Math.max(0, ...prizeWeights);
  return prizeWeights.map((prizeWeight) =>
    highestWeight > 0
      ? Math.min(5, Math.max(0, Math.round(-Math.log2(Math.max(prizeWeight, 0.0001) / highestWeight))))
      : 0,
  );
};
