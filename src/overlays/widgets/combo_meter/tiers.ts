const MAX_TIERS = 6;
const DEFAULT_TIERS = [10, 50, 100, 500] as const;

/**
 * Reads the counts at which a combo reaches a new tier. The streamer types them as a list, such as "10, 50,
 * 100". Only the six lowest are used.
 */
export const readTierCounts = (typedText: string): readonly number[] => {
  const tierCounts = typedText
    .split(/[\s,;，、；]+/)
    .map((piece) => Math.round(Number(piece)))
    .filter((tierCount) => tierCount > 0 && tierCount <= 1_000_000);
  const sorted = [...new Set(tierCounts)].sort((a, b) => a - b).slice(0, MAX_TIERS);
  return sorted.length > 0 ? sorted : DEFAULT_TIERS;
};

/**
 * Reads the names of the tiers. The first one is for combos below the first tier. If there are too few names,
 * the last one is used for all further tiers.
 */
export const readLabels = (typedText: string): readonly string[] =>
  typedText
    .split(/[,，、]/)
    .map((name) => name.trim())
    .filter(Boolean);

/** Returns how many tiers the combo has reached. */
export const levelOf = (tierCounts: readonly number[], count: number): number =>
  tierCounts.filter((tierCount) => tierCount <= count).length;

/** Returns the color of a level, from 0 to 4. The highest tier always has 4, however many tiers there are. */
export const heatOf = (tierCounts: readonly number[], level: number): number =>
  level === 0 ? 0 : Math.min(4, Math.max(1, Math.round((4 * level) / tierCounts.length)));

/**
 * Returns how far the meter is filled, from 0 to 1. Each tier takes the same part of the meter. Otherwise,
 * the part up to 10 could hardly be seen in a meter up to 500.
 */
export const getMeterFillShare = (tierCounts: readonly number[], count: number): number => {
  const level = levelOf(tierCounts, count);
  const nextTierCount = tierCounts[level];
  if (nextTierCount === undefined) return 1;
  const previousTierCount = tierCounts[level - 1] ?? 0;
  return (level + (count - previousTierCount) / (nextTierCount - previousTierCount)) / tierCounts.length;
};
