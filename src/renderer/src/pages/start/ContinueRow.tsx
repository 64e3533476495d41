import { goToPage, openGamePage } from '../../app/navigation.ts';
import { GameCardImage } from '../../cards/GameCardImage.tsx';
import { useLocalGames } from '../../data/games/localGames.ts';
import { Icon } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { classes } from '../../ui/classes.ts';
import { useGamesToContinue } from './homeGames.ts';
import { HomeSection } from './HomeSection.tsx';

const MAX_GAMES = 4;

/** The row with games that the streamer will probably play next. */
export function ContinueRow() {
  const t = useTranslator();
  const games = useGamesToContinue().slice(0, MAX_GAMES);
  const installedIds = useLocalGames((localGames) => localGames.installed);
  if (games.length === 0) return null;
  return (
    <HomeSection
      title={t('home.continue.title')}
      note={t('home.continue.note')}
      openButtonText={t('home.continue.cta')}
      onOpen={() => goToPage('home')}
    >
      <div className="grid grid-cols-1 gap-4 @sm:grid-cols-2 @2xl:grid-cols-3 @5xl:grid-cols-4">
        {games.map(({ id, title, category, image }, index) => (
          <button
            key={id}
            type="button"
            onClick={() => openGamePage(id)}
            className={classes(
              'group relative aspect-video overflow-hidden rounded-xl text-left outline-hidden',
              index === 3 && '@2xl:hidden @5xl:block',
            )}
          >
            <GameCardImage gameId={id} image={image} alt="" orientation="horizontal" />
            <span className="absolute inset-0 rounded-xl bg-linear-to-t from-black/90 via-black/60 via-30% to-transparent to-75% ring-1 ring-white/10 transition-shadow ring-inset group-hover:ring-white/45 group-focus-visible:ring-3 group-focus-visible:ring-white/80" />
            <span className="absolute inset-x-3.5 bottom-3 flex items-end gap-2">
              <span className="min-w-0 flex-1">
                <span className="block font-display text-[15px] leading-tight font-bold text-white">
                  {title}
                </span>
                <span className="text-[11px] text-gray-300">
                  {installedIds.has(id) ? t('home.common.installed') : category}
                </span>
              </span>
              <span className="flex size-8 shrink-0 items-center justify-center rounded-full bg-white text-black">
                <Icon name="play" strokeWidth={2.5} className="size-3.5 fill-current" />
              </span>
            </span>
          </button>
        ))}
      </div>
    </HomeSection>
  );
}
