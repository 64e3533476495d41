/*
 * Draws one supporter as a list item with rank, initial, name, diamonds, a bar and a line about
 * the gifts. It does no ranking itself: the parent supplies the position and the highest amount,
 * so that the bars of a list are comparable.
 */
import { pluralText, useTranslator } from '../../i18n/index.ts';
import { AvatarInitial } from '../../people/AvatarInitial.tsx';
import { classes } from '../../ui/classes.ts';
import { Bar } from './BarList.tsx';
import { formatWhole } from '../../data/formatWhole.ts';
import { timeAgo } from './formats.ts';
import type { TopSender } from './loadAnalytics.ts';

interface SupporterRowProps {
  supporter: TopSender;
  /**
   * Counted from 1. Only rank 1 is written in white.
   */
  rank: number;
  /** The diamonds from the viewer who gave most. That viewer's bar has the full length. */
  maxCoins: number;
}

export function SupporterRow({ supporter, rank, maxCoins }: SupporterRowProps) {
  const t = useTranslator();
  const { sender, coins, gifts, lastGiftAt } = supporter;
  // Math.max keeps the divisor at 1 or more: with 0 of 0 coins the share is 0 instead of NaN.
  // pluralText gets the plain number of gifts as well as the formatted one that appears in the
  // text.
  return (
    <li className="flex items-center gap-3 text-xs">
      <span
        className={classes(
          'w-4 text-right font-bold tabular-nums',
          rank === 1 ? 'text-white' : 'text-gray-400',
        )}
      >
        {rank}
      </span>
      <AvatarInitial name={sender} />
      <span className="flex min-w-0 flex-1 flex-col gap-1">
        <span className="flex items-baseline gap-2">
          <span translate="no" className="min-w-0 flex-1 truncate font-semibold text-gray-100">
            @{sender}
          </span>
          <span className="font-bold text-white tabular-nums">{formatWhole(coins)}</span>
        </span>
        <Bar share={coins / Math.max(1, maxCoins)} series="diamonds" />
        <span className="text-[11px] text-gray-400">
          {pluralText(t, 'analytics.common.giftCount', gifts, { count: formatWhole(gifts) })} ·{' '}
          {timeAgo(t, lastGiftAt)}
        </span>
      </span>
    </li>
  );
}
