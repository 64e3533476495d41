import { CardCarousel } from '../../cards/CardCarousel.tsx';
import { StoreGameCard } from '../../cards/StoreGameCard.tsx';
import { StoreRowHeader } from '../../cards/StoreRowHeader.tsx';
import { useIsAfterFirstPaint } from '../../cards/useIncreasingRenderStep.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';

interface StoreRowProps {
  title: string;
  subtitle: string;
  games: readonly StoreGame[];
  /** Whether the games are numbered. */
  isRanked?: boolean;
  onSeeAll: () => void;
}

const CARD_CLASSES = 'w-[180px] shrink-0 snap-start';
/**
 * The number of games that are rendered at first: about as many as the widest window shows. The others follow
 * after the first paint.
 */
const INITIAL_GAMES = 7;

export function StoreRow({ title, subtitle, games, isRanked = false, onSeeAll }: StoreRowProps) {
  const t = useTranslator();
  const renderedGames = useIsAfterFirstPaint() ? games : games.slice(0, INITIAL_GAMES);
  if (games.length === 0) return null;
  return (
    <CardCarousel
      title={title}
      subtitle={subtitle}
      contentKey={renderedGames.map(({ id }) => id).join()}
      right={
        <Button
          size="sm"
          variant="ghost"
          onClick={onSeeAll}
          aria-label={`${t('store.rows.seeAll')} — ${title}`}
        >
          {t('store.rows.seeAll')}
        </Button>
      }
    >
      {renderedGames.map((game, index) =>
        isRanked ? (
          <div key={game.id} className="flex shrink-0 snap-start">
            <span
              role="img"
              aria-label={t('store.rows.rankAria', { rank: index + 1 })}
              className="before:content-[attr(data-rank)] mr-1.5 mb-9 self-end bg-linear-to-b from-white from-35% to-gray-500 bg-clip-text font-display pr-[0.05em] text-[80px] leading-[0.86] font-bold tracking-[-0.05em] text-transparent"
              data-rank={index + 1}
            />
            <StoreGameCard game={game} hideNewRibbon className="relative w-[180px]" />
          </div>
        ) : (
          <StoreGameCard key={game.id} game={game} className={CARD_CLASSES} />
        ),
      )}
    </CardCarousel>
  );
}

/** A placeholder that is as high as a `StoreRow`. */
export const StoreRowSkeleton = ({ title }: { title: string }) => (
  <section aria-busy aria-label={title}>
    <StoreRowHeader title={title} />
    <div className="flex gap-4 overflow-hidden pb-3">
      {Array.from({ length: 6 }, (_, index) => (
        <div key={index} className="w-[180px] shrink-0 animate-pulse">
          <div className="aspect-3/4 rounded-xl bg-white/6" />
          <div className="mt-2 h-[30px]">
            <div className="h-3 w-2/3 rounded bg-white/6" />
          </div>
        </div>
      ))}
    </div>
  </section>
);
