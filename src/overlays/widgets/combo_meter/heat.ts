const TIERS_MOST = 6;
const TIERS_USUAL = [10, 50, 100, 500] as const;

/** The counts at which a streak levels up, as the streamer typed them: the smallest six, in order. */
export const readTiers = (typed: string): readonly number[] => {
  const tiers = typed
    .split(/[\s,;，、；]+/)
    .map((piece) => Math.round(Number(piece)))
    .filter((tier) => tier > 0 && tier <= 1_000_000);
  const sorted = [...new Set(tiers)].sort((a, b) => a - b).slice(0, TIERS_MOST);
  return sorted.length > 0 ? sorted : TIERS_USUAL;
};

/** One name for below the first tier, and one for each that is reached; the last stays. */
export const readLabels = (typed: string): readonly string[] =>
  typed
    .split(/[,，、]/)
    .map((name) => name.trim())
    .filter(Boolean);

export const levelOf = (tiers: readonly number[], count: number): number =>
  tiers.filter((tier) => tier <= count).length;

/** 0 to 4: the top tier is the hottest, however many there are. */
export const heatOf = (tiers: readonly number[], level: number): number =>
  level === 0 ? 0 : Math.min(4, Math.max(1, Math.round((4 * level) / tiers.length)));

/** How far the meter is filled, 0 to 1. The way to each next tier is as long, or 10 of 500 would be nothing. */
export const meterAt = (tiers: readonly number[], count: number): number => {
  const level = levelOf(tiers, count);
  const next = tiers[level];
  if (next === undefined) return 1;
  const last = tiers[level - 1] ?? 0;
  return (level + (count - last) / (next - last)) / tiers.length;
};
