import { openGamePage } from '../../app/navigation.ts';
import { getBlurredPictureStyle } from '../../assets/gameArt.ts';
import { SlideDots } from '../../cards/SlideDots.tsx';
import { useSlideshow } from '../../cards/useSlideshow.ts';
import { useLocalGames } from '../../data/games/localGames.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { useTranslator, type Translator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';
import { ignoreClicksBriefly } from '../../ui/ignoreClicksBriefly.ts';

const SLIDE_MS = 6000;

const getBadgeText = (t: Translator, { isNew, featured, category }: StoreGame) =>
  isNew
    ? t('store.badge.newGame')
    : featured
      ? t('store.badge.featured')
      : category.toUpperCase() || t('store.badge.game');

/** A slideshow of the newest games, with tiles to select one. */
export function StoreHero({ games }: { games: readonly StoreGame[] }) {
  const t = useTranslator();
  const { index, selectSlide, pauseProps } = useSlideshow(games.length, SLIDE_MS);
  const game = games[index];
  if (!game) return null;
  // There are three tiles. While the fourth or fifth game is shown, it takes the place of the third tile.
  const tileSlideIndexes = [0, 1, Math.max(2, index)].filter((slideIndex) => slideIndex < games.length);
  return (
    <section className="flex gap-3" {...pauseProps}>
      <div
        className="relative h-[340px] min-w-0 flex-1 overflow-hidden rounded-2xl"
        style={getBlurredPictureStyle(game.id, 'horizontal')}
      >
        <div key={game.id} ref={ignoreClicksBriefly} className="absolute inset-0 animate-hero-slide-in">
          {game.image && (
            <img
              src={game.image}
              alt=""
              draggable={false}
              className="absolute inset-y-0 right-0 h-full max-w-none [mask-image:linear-gradient(to_right,transparent,black_22%)]"
            />
          )}
          <div className="absolute inset-0 bg-linear-to-r from-black/80 via-black/45 to-transparent to-65%" />
          <div className="absolute inset-y-0 left-0 flex w-full max-w-[400px] flex-col items-start justify-end gap-3 p-7 pb-11">
            <span
              className={classes(
                'rounded-full px-2.5 py-1 font-display text-[11px] leading-none font-bold tracking-wide text-black',
                game.isNew ? 'bg-[#fcd34d]' : 'bg-white',
              )}
            >
              {getBadgeText(t, game)}
            </span>
            <h2 className="font-display text-[38px] leading-none font-bold text-balance text-white [text-shadow:0_2px_18px_rgb(0_0_0/0.5)]">
              {game.title}
            </h2>
            <HeroButton game={game} />
          </div>
        </div>
        {games.length > 1 && (
          <SlideDots
            className="absolute bottom-3 left-6"
            labels={games.map(({ title }) => t('store.hero.showAria', { title }))}
            index={index}
            onSelect={selectSlide}
          />
        )}
      </div>
      <div className="hidden w-[212px] shrink-0 flex-col gap-3 @3xl:flex">
        {tileSlideIndexes.map((slideIndex) => {
          const { id, title, isNew, image, verticalImage } = games[slideIndex] ?? game;
          const label = isNew ? t('store.hero.tileNew', { title }) : title;
          return (
            <button
              key={id}
              type="button"
              aria-label={t('store.hero.featureAria', { label })}
              aria-current={slideIndex === index}
              onClick={() => selectSlide(slideIndex)}
              className="group relative min-h-0 flex-1 overflow-hidden rounded-xl outline-hidden"
            >
              <img
                src={image ?? verticalImage ?? undefined}
                alt=""
                draggable={false}
                className="absolute inset-0 size-full bg-zl-inset object-cover"
                style={getBlurredPictureStyle(id, 'horizontal')}
              />
              <span className="absolute inset-0 bg-linear-to-t from-black/80 via-black/10 to-transparent" />
              <span className="absolute inset-x-3 bottom-2 text-left text-xs leading-tight font-semibold text-white">
                {label}
              </span>
              <span
                className={classes(
                  'absolute inset-0 rounded-xl ring-inset transition-shadow group-focus-visible:ring-4 group-focus-visible:ring-white/70',
                  slideIndex === index
                    ? 'ring-3 ring-white'
                    : 'ring-1 ring-white/15 group-hover:ring-white/50',
                )}
              />
            </button>
          );
        })}
      </div>
    </section>
  );
}

function HeroButton({ game }: { game: StoreGame }) {
  const t = useTranslator();
  const percent = useLocalGames(({ downloads }) => downloads.get(game.id)?.percent);
  const isInstalled = useLocalGames(({ installed }) => installed.has(game.id));
  const text =
    percent !== undefined
      ? t('store.hero.downloading', { percent })
      : t(isInstalled ? 'store.card.playNow' : 'store.hero.view');
  return (
    <div className="flex items-center gap-4">
      <Button
        variant={percent === undefined ? 'primary' : 'secondary'}
        className="min-w-32 tabular-nums"
        onClick={() => openGamePage(game.id)}
      >
        {text}
      </Button>
      {percent !== undefined && (
        <span className="h-1.5 w-32 overflow-hidden rounded-full bg-white/25">
          <span
            className="block h-full origin-left bg-white transition-transform"
            style={{ transform: `scaleX(${percent / 100})` }}
          />
        </span>
      )}
    </div>
  );
}
