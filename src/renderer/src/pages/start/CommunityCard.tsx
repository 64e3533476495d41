import { openCommunityGame, usePlaygroundState } from '../../app/gameActions.ts';
import { goToPage } from '../../app/navigation.ts';
import { usePopularGames } from '../../data/games/communityGames.ts';
import { Icon } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { HomeCard } from './HomeCard.tsx';

const SHOWN = 3;

/** What other streamers have built. */
export function CommunityCard() {
  const t = useTranslator();
  const { games } = usePopularGames();
  const hasPlayground = usePlaygroundState() !== null;
  if (!hasPlayground || !games?.length) return null;
  return (
    <HomeCard
      icon="cube"
      title={t('store.rows.community.title')}
      note={t('home.community.gamesLabel')}
      cta={t('home.community.cta')}
      onOpen={() => goToPage('home', { tab: 'community' })}
    >
      <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,210px),1fr))] gap-x-4 gap-y-1">
        {games.slice(0, SHOWN).map(({ id, title, author, thumb }) => (
          <button
            key={id}
            type="button"
            aria-label={t('store.community.open', { title })}
            onClick={() => openCommunityGame(id)}
            className="focus-ring -mx-1.5 flex items-center gap-3 rounded-lg p-1.5 text-left transition-colors hover:bg-white/6"
          >
            <span className="flex aspect-video w-20 shrink-0 items-center justify-center overflow-hidden rounded-md bg-zl-inset">
              {thumb ? (
                <img src={thumb} alt="" draggable={false} className="size-full object-cover" />
              ) : (
                <Icon name="cube" className="size-5 text-gray-500" />
              )}
            </span>
            <span className="min-w-0">
              <span className="block text-[13px] leading-tight font-semibold text-white">{title}</span>
              <span className="block text-[11px] text-gray-400">{t('store.community.by', { author })}</span>
            </span>
          </button>
        ))}
      </div>
    </HomeCard>
  );
}
