import { useEffect, useState } from 'react';
import { openPlayground } from '../../app/launchGame.ts';
import { StoreRowHeader } from '../../cards/StoreRowHeader.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { EmptyState } from '../../ui/EmptyState.tsx';
import { SegmentedControl } from '../../ui/SegmentedControl.tsx';
import { CommunityGameCard } from './CommunityGameCard.tsx';
import {
  loadGameList,
  loadNextPage,
  useCommunityGameList,
  type GameListRequest,
} from './communityGameList.ts';
import { CommunityCardSkeleton, CommunityGamesEmpty, CommunityGamesFailed } from './CommunityPanels.tsx';

/** How long the streamer must pause typing before the search starts, in ms. */
const TYPING_PAUSE_MS = 300;
const GRID_CLASSES = 'grid grid-cols-[repeat(auto-fill,minmax(min(100%,220px),1fr))] gap-x-4 gap-y-6';

/** Returns the text as it was when the streamer last paused typing. So not every letter starts a search. */
function useDebouncedText(text: string): string {
  const [debouncedText, setDebouncedText] = useState(text);
  useEffect(() => {
    const timer = setTimeout(setDebouncedText, TYPING_PAUSE_MS, text);
    return () => clearTimeout(timer);
  }, [text]);
  return debouncedText;
}

/** The tab with all games that streamers have published. */
export function CommunityGamesPage({ query: typedQuery }: { query: string }) {
  const t = useTranslator();
  const [sort, setSort] = useState<GameListRequest['sort']>('popular');
  const query = useDebouncedText(typedQuery.trim().slice(0, 60));
  const { isBusy, next: nextCursor, hasNextPageFailed } = useCommunityGameList();
  const reload = () => void loadGameList({ sort, query });
  useEffect(() => void loadGameList({ sort, query }), [sort, query]);
  return (
    <section>
      <StoreRowHeader
        title={t('store.rows.community.title')}
        subtitle={query ? t('store.search.resultsFor', { query }) : t('store.rows.community.subtitle')}
        right={
          <>
            <SegmentedControl
              value={sort}
              onChange={setSort}
              options={[
                { value: 'popular', label: t('store.community.page.popular') },
                { value: 'new', label: t('store.community.page.new') },
              ]}
            />
            <Button size="sm" variant="ghost" icon="plus" onClick={openPlayground}>
              {t('store.community.make')}
            </Button>
          </>
        }
      />
      <Games query={query} onRetry={reload} />
      {(nextCursor || hasNextPageFailed) && (
        <div className="mt-8 flex flex-col items-center gap-2">
          {hasNextPageFailed && <p className="text-xs text-gray-300">{t('store.community.failed')}</p>}
          <Button size="sm" aria-disabled={isBusy} onClick={() => void loadNextPage()}>
            {t(isBusy ? 'store.loading' : 'store.community.page.loadMore')}
          </Button>
        </div>
      )}
    </section>
  );
}

function Games({ query, onRetry }: { query: string; onRetry: () => void }) {
  const t = useTranslator();
  const { games, isBusy, hasFailed } = useCommunityGameList();
  if (hasFailed) return <CommunityGamesFailed isBusy={isBusy} onRetry={onRetry} />;
  if (games?.length === 0) {
    return query ? (
      <EmptyState icon="search" title={t('store.community.page.noMatch', { query })} />
    ) : (
      <CommunityGamesEmpty />
    );
  }
  return (
    <div className={GRID_CLASSES} aria-busy={games === null}>
      {games
        ? games.map((game) => <CommunityGameCard key={game.id} game={game} />)
        : Array.from({ length: 8 }, (_, index) => <CommunityCardSkeleton key={index} />)}
    </div>
  );
}
