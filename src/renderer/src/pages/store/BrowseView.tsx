import { setSearchTextAndSwitchTab } from '../../app/navigation.ts';
import { GameGrid } from '../../cards/GameGrid.tsx';
import { StoreRowHeader } from '../../cards/StoreRowHeader.tsx';
import {
  browseCategoriesOf,
  matchesBrowseFilter,
  type BrowseFilterId,
  type StoreGame,
} from '../../data/games/storeGame.ts';
import { pluralText, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';
import { EmptyState } from '../../ui/EmptyState.tsx';

interface BrowseViewProps {
  games: readonly StoreGame[];
  /** The searched text. Empty if the streamer isn't searching. */
  query: string;
  filter: BrowseFilterId;
  onFilterChange: (filter: BrowseFilterId) => void;
}

/** Shows the results of a search, or all games of a category. */
export function BrowseView({ games, query, filter, onFilterChange }: BrowseViewProps) {
  const t = useTranslator();
  const shownGames = query ? games : games.filter((game) => matchesBrowseFilter(game, filter));
  const [title, subtitle] = query
    ? (['store.empty.noMatch', 'store.empty.noMatchSub'] as const)
    : (['store.empty.category', 'store.empty.categorySub'] as const);
  return (
    <section>
      {query ? (
        <StoreRowHeader
          title={t('store.search.resultsFor', { query })}
          subtitle={pluralText(t, 'store.search.count', games.length)}
          right={
            <Button size="sm" icon="x" onClick={() => setSearchTextAndSwitchTab('')}>
              {t('store.search.clear')}
            </Button>
          }
        />
      ) : (
        <Filters {...{ games, filter, onFilterChange }} />
      )}
      {shownGames.length === 0 ? (
        <EmptyState icon="search" title={t(title, { query })} subtitle={t(subtitle)} />
      ) : (
        <GameGrid games={shownGames} />
      )}
    </section>
  );
}

function Filters({ games, filter, onFilterChange }: Omit<BrowseViewProps, 'query'>) {
  const t = useTranslator();
  const categories = [
    { id: 'all', label: t('store.browse.all'), blurb: '', count: games.length },
    ...browseCategoriesOf(games),
  ];
  return (
    <>
      <StoreRowHeader title={t('store.rows.allGames.title')} />
      <div className="flex flex-wrap gap-2">
        {categories.map(({ id, label, count }) => (
          <button
            key={id}
            type="button"
            aria-pressed={id === filter}
            onClick={() => onFilterChange(id)}
            className={classes(
              'focus-ring flex items-center gap-2 rounded-full border px-3.5 py-1.5 text-xs font-semibold transition-colors',
              id === filter
                ? 'border-white bg-white text-black'
                : 'border-white/10 bg-white/5 text-gray-200 hover:border-white/25 hover:text-white',
            )}
          >
            {label}
            <span className={classes('tabular-nums', id === filter ? 'text-gray-700' : 'text-gray-500')}>
              {count}
            </span>
          </button>
        ))}
      </div>
      {/* Rendered also when empty: otherwise the games would move when a category is selected. */}
      <p className="mt-3 mb-4 min-h-5 text-sm leading-5 text-gray-400">
        {categories.find(({ id }) => id === filter)?.blurb}
      </p>
    </>
  );
}
