import { classes } from '../../../ui/classes.ts';

/** The colors of the tiers, from the lowest to the highest. */
const LEAGUE_TIER_COLOURS = ['#d08a4e', '#c7cfda', '#ffd166', '#7dd3fc'];
const LEAGUE_TIER_IMAGES = ['bronze', 'silver', 'gold', 'diamond'].map(
  (name) => `topbar/league-${name}.webp`,
);
const SIZES = {
  sm: 'size-7 rounded-lg p-1',
  md: 'size-10 rounded-xl p-1.5',
  lg: 'size-14 rounded-2xl p-1.5',
};

/**
 * Returns the tier's entry in a list. Tiers that this launcher doesn't know yet look like the highest known
 * one.
 */
const getTierEntry = (list: readonly string[], tier: number) => list[Math.min(tier, list.length - 1)] ?? '';
export const leagueTierImage = (tier: number) => getTierEntry(LEAGUE_TIER_IMAGES, tier);

export function LeagueTierBadge({ tier, size = 'md' }: { tier: number; size?: keyof typeof SIZES }) {
  const colour = getTierEntry(LEAGUE_TIER_COLOURS, tier);
  return (
    <span
      aria-hidden
      className={classes('inline-block shrink-0', SIZES[size])}
      style={{ background: `${colour}1f`, boxShadow: `inset 0 0 0 1px ${colour}59` }}
    >
      <img src={leagueTierImage(tier)} alt="" draggable={false} className="size-full object-contain" />
    </span>
  );
}
