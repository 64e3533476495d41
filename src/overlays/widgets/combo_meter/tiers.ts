const MAX_TIERS = 6;
const DEFAULT_TIERS = [10, 50, 100, 500] as const;

/**
 * Reads the counts at which a combo reaches a new tier. The streamer types them as a list, such as "10, 50,
 * 100". Only the six lowest are used.
 */
export const readTierThresholds = (typedText: string): readonly number[] => {
  const tierThresholds = typedText
    .split(/[\s,;，、；]+/)
    .map((piece) => Math.round(Number(piece)))
    .filter((threshold) => threshold > 0 && threshold <= 1_000_000);
  const sorted = [...new Set(tierThresholds)].sort((a, b) => a - b).slice(0, MAX_TIERS);
  return sorted.length > 0 ? sorted : DEFAULT_TIERS;
};

/**
 * Reads the names of the tiers. The first one is for combos below the first tier. If there are too few names,
 * the last one is used for all further tiers.
 */
export const readTierNames = (typedText: string): readonly string[] =>
  typedText
    .split(/[,，、]/)
    .map((name) => name.trim())
    .filter(Boolean);

/** Returns how many tiers the combo has reached. */
export const levelOf = (tierThresholds: readonly number[], count: number): number =>
  tierThresholds.filter((threshold) => threshold <= count).length;

/** Which of the five colors is shown, from 0 to 4. A hotter color stands for a longer combo. */
type ColorIndex = number;

/**
 * Returns the color for a combo that has reached this number of tiers. The highest tier always has color 4,
 * however many tiers there are.
 */
export const heatOf = (tierThresholds: readonly number[], reachedTierCount: number): ColorIndex =>
  reachedTierCount === 0
    ? 0
    : Math.min(4, Math.max(1, Math.round((4 * reachedTierCount) / tierThresholds.length)));

/**
 * Returns how far the meter is filled, from 0 to 1. Each tier takes the same part of the meter. Otherwise,
 * the part up to 10 could hardly be seen in a meter up to 500.
 */
export const getMeterFillShare = (tierThresholds: readonly number[], count: number): number => {
  const reachedTierCount = levelOf(tierThresholds, count);
  const nextThreshold = tierThresholds[reachedTierCount];
  if (nextThreshold === undefined) return 1;
  const previousThreshold = tierThresholds[reachedTierCount - 1] ?? 0;
  return (
    (reachedTierCount + (count - previousThreshold) / (nextThreshold - previousThreshold)) /
    tierThresholds.length
  );
};
