/** Of prizes without a colour of their own, in turn; spaced so that neighbours stay apart on a compressed stream. */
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

/** Heads and tails. */
export const COIN_COLORS = ['#ffc23d', '#e8453c'] as const;

/** Each is the name of a picture in `art/slots`. */
export const SLOT_SYMBOLS = ['cherry', 'bell', 'seven', 'gem', 'star', 'crown', 'clover', 'heart'] as const;

/** Gives each entry its own colour or one from the deck, so that no two neighbours on the ring share one. */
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

/** By rarity step: the overlay text that names it, and the colour that it shines in. */
export const RARITIES = [
  { name: 'case_open.common', color: '#8fa3b8' },
  { name: 'case_open.uncommon', color: '#4b8bf5' },
  { name: 'case_open.rare', color: '#8b5cf6' },
  { name: 'case_open.epic', color: '#e055c8' },
  { name: 'case_open.legendary', color: '#e8453c' },
  { name: 'case_open.mythic', color: '#ffc72e' },
] as const;

/**
 * How rare each prize is, from 0 for the commonest to 5: half the commonest weight is one step, a quarter two. What the
 * streamer calls rare decides nothing, so that a celebration never promises more than the odds.
 */
export const getRaritySteps = (weights: readonly number[]): number[] => {
  const highestWeight = Math.max(0, ...weights);
  return weights.map((weight) =>
    highestWeight > 0 ? Math.min(5, Math.max(0, Math.round(-Math.log2(Math.max(weight, 0.0001) / highestWeight)))) : 0,
  );
};
