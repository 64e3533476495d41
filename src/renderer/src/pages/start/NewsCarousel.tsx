import { useState, type KeyboardEvent } from 'react';
import { canOpenActionLink, openActionLink } from '../../app/actionLinks.ts';
import { useValueFrozenDuringInteraction } from '../../app/useValueFrozenDuringInteraction.ts';
import { getBlurredPictureStyle } from '../../assets/gameArt.ts';
import { SlideDots } from '../../cards/SlideDots.tsx';
import { StoreRowHeader } from '../../cards/StoreRowHeader.tsx';
import { useSlideshow } from '../../cards/useSlideshow.ts';
import { type HomeNewsItem, type NewsKind, useHomeNews } from '../../data/launcher/homeNews.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { Icon, type IconName } from '../../icons/Icon.tsx';
import { formatDate, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';
import { IconButton } from '../../ui/IconButton.tsx';
import { ignoreClicksBriefly } from '../../ui/ignoreClicksBriefly.ts';
import { CoverCollage } from './CoverCollage.tsx';
import { useHomeGames } from './homeGames.ts';
import { getNewsPicture } from './newsPicture.ts';

const SLIDE_MS = 7000;

const KIND_ICONS: Record<NewsKind, IconName> = {
  game: 'play',
  update: 'sparkles',
  studio: 'camera',
  widgets: 'layers',
  community: 'users',
};

export function NewsCarousel() {
  const t = useTranslator();
  const games = useHomeGames();
  const news = useValueFrozenDuringInteraction(useHomeNews(games));
  const { index, selectSlide, isPaused, pauseProps } = useSlideshow(news.length, SLIDE_MS);
  const item = news[index];
  if (!item) return null;

  const showNeighbour = (direction: 1 | -1) => selectSlide((index + direction + news.length) % news.length);
  const handleKeyDown = (event: KeyboardEvent) => {
    const direction = { ArrowRight: 1, ArrowLeft: -1 }[event.key] as 1 | -1 | undefined;
    if (!direction) return;
    event.preventDefault();
    showNeighbour(direction);
  };
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- arrow keys select a slide
    <section
      aria-roledescription="carousel"
      aria-label={t('home.news.title')}
      onKeyDown={handleKeyDown}
      {...pauseProps}
    >
      <StoreRowHeader
        title={t('home.news.title')}
        subtitle={t('home.news.subtitle')}
        right={
          news.length > 1 && (
            <>
              <IconButton icon="chevronLeft" label={t('home.news.prev')} onClick={() => showNeighbour(-1)} />
              <IconButton icon="chevronRight" label={t('home.news.next')} onClick={() => showNeighbour(1)} />
            </>
          )
        }
      />
      <div
        aria-live={isPaused ? 'polite' : 'off'}
        className="relative h-[280px] overflow-hidden rounded-2xl bg-zl-panel"
      >
        <Slide key={item.id} item={item} games={games} />
        <span
          aria-hidden
          className={classes(
            'pointer-events-none absolute inset-0 rounded-2xl ring-inset',
            item.featured ? 'ring-2 ring-[#34d399]' : 'ring-1 ring-white/10',
          )}
        />
        {news.length > 1 && (
          <SlideDots
            className="absolute bottom-3 left-6"
            labels={news.map(({ title }) => t('home.news.showAria', { title }))}
            index={index}
            onSelect={selectSlide}
          />
        )}
      </div>
    </section>
  );
}

function Slide({ item, games }: { item: HomeNewsItem; games: readonly StoreGame[] }) {
  const t = useTranslator();
  const { kind, tag, date, title, body, action } = item;
  return (
    <div
      ref={ignoreClicksBriefly}
      className="absolute inset-0 animate-fade-in"
      style={item.games[0] ? getBlurredPictureStyle(item.games[0], 'horizontal') : undefined}
    >
      <NewsPicture item={item} games={games} />
      <div className="absolute inset-0 bg-linear-to-r from-black/85 via-black/60 via-[440px] to-transparent to-[780px] max-md:bg-black/65" />
      <div className="absolute inset-y-0 left-0 flex w-full max-w-[480px] flex-col items-start justify-center gap-2 px-7 pt-5 pb-9">
        <p className="flex flex-wrap items-center gap-x-2.5 gap-y-1 text-[11px] text-gray-300">
          {tag && <span className="rounded-full bg-[#34d399] px-2 py-0.5 font-bold text-black">{tag}</span>}
          <span
            className={classes(
              'flex items-center gap-1.5 font-semibold',
              kind === 'game' ? 'text-[#fcd34d]' : 'text-white',
            )}
          >
            <Icon name={KIND_ICONS[kind]} className="size-3.5" />
            {t(`home.kind.${kind}`)}
          </span>
          {/* Noon in UTC is on the same day in almost every time zone. */}
          {formatDate(`${date}T12:00:00Z`, t.locale)}
        </p>
        <h3 className="line-clamp-2 font-display text-2xl leading-tight font-bold text-white" title={title}>
          {title}
        </h3>
        {body && (
          <p className="line-clamp-3 text-[13px] leading-relaxed text-gray-200" title={body}>
            {body}
          </p>
        )}
        {action && canOpenActionLink(action.url) && (
          <Button
            variant="primary"
            size="sm"
            icon={/^https:/i.test(action.url) ? 'external' : 'chevronRight'}
            className="mt-1.5"
            onClick={() => openActionLink(action.url)}
          >
            {action.label}
          </Button>
        )}
      </div>
    </div>
  );
}

/** The URLs of pictures that couldn't be loaded. They aren't requested again. */
const failedUrls = new Set<string>();

const LAYOUT_CLASSES = {
  wide: 'right-0 h-full w-[640px] max-w-3/4 object-cover object-right [mask-image:linear-gradient(to_right,transparent,black_40%)]',
  whole: 'right-0 h-full w-1/2 object-contain p-6',
  fill: 'right-0 h-full w-[600px] max-w-3/5 object-cover [mask-image:linear-gradient(to_right,transparent,black_40%)]',
};

function NewsPicture({ item, games }: { item: HomeNewsItem; games: readonly StoreGame[] }) {
  // Renders the component again when its picture couldn't be loaded.
  const [, setFailureCount] = useState(0);
  const { url, layout } = getNewsPicture(item, games, failedUrls);
  if (url) {
    return (
      <img
        key={url}
        src={url}
        alt=""
        draggable={false}
        className={classes('absolute inset-y-0', LAYOUT_CLASSES[layout])}
        onError={() => {
          failedUrls.add(url);
          setFailureCount(failedUrls.size);
        }}
      />
    );
  }
  return (
    // In a narrow window, hide the first two covers: the text needs their space.
    <div className="@max-4xl:[&_img:nth-child(-n+2)]:hidden">
      <CoverCollage games={games} />
    </div>
  );
}
