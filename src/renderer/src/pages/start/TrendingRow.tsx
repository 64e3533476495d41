import { goToPage, openGamePage } from '../../app/navigation.ts';
import { useValueFrozenDuringInteraction } from '../../app/useValueFrozenDuringInteraction.ts';
import { GameCardImage } from '../../cards/GameCardImage.tsx';
import { formatCompact } from '../../data/formatCompact.ts';
import { useLocalGames } from '../../data/games/localGames.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { useTrendingList } from '../../data/games/trendingGames.ts';
import { pluralText, useTranslator } from '../../i18n/index.ts';
import { HomeSection } from './HomeSection.tsx';

const GRID_CLASSES = 'grid grid-cols-2 gap-4 @lg:grid-cols-3 @2xl:grid-cols-5';
const MAX_GAMES = 5;

/** The most streamed games of this week, or a selection of games if there were no streams. */
export function TrendingRow() {
  const t = useTranslator();
  const trending = useValueFrozenDuringInteraction(useTrendingList());
  const installedIds = useLocalGames((localGames) => localGames.installed);
  if (trending?.list.length === 0) return null;

  const getNote = ({ id, category }: StoreGame) => {
    const streamers = trending?.streamers.get(id) ?? 0;
    if (streamers > 0) {
      return pluralText(t, 'home.trending.streamers', streamers, { count: formatCompact(streamers) });
    }
    return installedIds.has(id) ? t('home.common.installed') : category;
  };
  return (
    <HomeSection
      title={t('home.trending.title')}
      note={
        trending
          ? t(trending.source === 'live' ? 'home.trending.noteLive' : 'home.trending.notePicks')
          : undefined
      }
      openButtonText={t('home.trending.cta')}
      onOpen={() => goToPage('home')}
      isLoading={!trending}
    >
      <div className={GRID_CLASSES}>
        {trending
          ? trending.list.slice(0, MAX_GAMES).map((game, index) => (
              <button
                key={game.id}
                type="button"
                onClick={() => openGamePage(game.id)}
                className="group relative aspect-3/4 overflow-hidden rounded-xl text-left outline-hidden"
              >
                <GameCardImage gameId={game.id} image={game.verticalImage ?? game.image} alt="" />
                <span className="absolute inset-0 rounded-xl bg-linear-to-t from-black/90 via-black/60 via-[80px] to-transparent to-[190px] ring-1 ring-white/10 transition-shadow ring-inset group-hover:ring-white/45 group-focus-visible:ring-3 group-focus-visible:ring-white/80" />
                <span className="absolute inset-x-3 bottom-3 flex flex-col">
                  <span className="font-display text-5xl leading-none font-bold text-white [text-shadow:0_2px_10px_rgb(0_0_0/0.6)]">
                    {index + 1}
                  </span>
                  <span className="mt-1.5 text-[13px] leading-tight font-semibold text-white">
                    {game.title}
                  </span>
                  <span className="text-[11px] leading-tight text-gray-300">{getNote(game)}</span>
                </span>
              </button>
            ))
          : Array.from({ length: MAX_GAMES }, (_, index) => (
              <div key={index} aria-hidden className="aspect-3/4 animate-pulse rounded-xl bg-white/6" />
            ))}
      </div>
    </HomeSection>
  );
}
