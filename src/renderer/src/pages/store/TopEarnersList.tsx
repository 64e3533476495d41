import { openGamePage } from '../../app/navigation.ts';
import { GameCardImage } from '../../cards/GameCardImage.tsx';
import { useLocalGames } from '../../data/games/localGames.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { Icon } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { classes } from '../../ui/classes.ts';
import type { EarningTier } from './topEarners.ts';

const TIER_TEXTS = {
  1: 'store.earnings.tier.steady',
  2: 'store.earnings.tier.strong',
  3: 'store.earnings.tier.high',
} as const;

export function TopEarnersList({
  topEarningGames,
}: {
  topEarningGames: readonly { game: StoreGame; tier: EarningTier }[];
}) {
  const t = useTranslator();
  const installedIds = useLocalGames((localGames) => localGames.installed);
  return (
    <div className="flex flex-col gap-1">
      {topEarningGames.map(({ game, tier: earningTier }, index) => (
        <button
          key={game.id}
          type="button"
          onClick={() => openGamePage(game.id)}
          className="group focus-ring flex items-center gap-3 rounded-xl px-2 py-2 text-left transition-colors hover:bg-white/5"
        >
          <span
            className={classes(
              'w-6 shrink-0 text-center font-display text-xl font-bold',
              index === 0 ? 'text-white' : 'text-gray-500',
            )}
          >
            {index + 1}
          </span>
          <span className="relative aspect-video w-24 shrink-0 overflow-hidden rounded-lg">
            <GameCardImage gameId={game.id} image={game.image} alt="" orientation="horizontal" />
          </span>
          <span className="min-w-0 flex-1">
            <span className="block text-sm font-semibold text-white">{game.title}</span>
            <span className="block text-xs text-gray-400">
              {game.category}
              {installedIds.has(game.id) && t('store.card.installed')}
            </span>
          </span>
          <span className="flex shrink-0 flex-col items-end gap-1 text-[11px] font-semibold text-[#6ee7b7]">
            {t(TIER_TEXTS[earningTier])}
            <span
              role="img"
              aria-label={t('store.earnings.tierAria', { tier: earningTier })}
              className="flex items-end gap-0.5"
            >
              {([1, 2, 3] as const).map((bar) => (
                <span
                  key={bar}
                  className={classes('w-1.5 rounded-sm', bar <= earningTier ? 'bg-[#10b981]' : 'bg-white/15')}
                  style={{ height: 3 + bar * 3 }}
                />
              ))}
            </span>
          </span>
          <Icon name="chevronRight" className="size-4 shrink-0 text-gray-500 group-hover:text-white" />
        </button>
      ))}
    </div>
  );
}
