import { useState } from 'react';
import { goToPage, useNavigationState, useSelectedTab } from '../../app/navigation.ts';
import { useValueFrozenDuringInteraction } from '../../app/useValueFrozenDuringInteraction.ts';
import { searchGames, useStoreGames } from '../../data/games/gameList.ts';
import { isRetiredGame, type BrowseFilterId } from '../../data/games/storeGame.ts';
import { BrowseView } from './BrowseView.tsx';
import { CommunityGamesPage } from './CommunityGamesPage.tsx';
import { DiscoverView } from './DiscoverView.tsx';

/** The page with all games, in three tabs: to discover, to browse, and those that streamers have built. */
export function StorePage() {
  const tab = useSelectedTab('home');
  const { searchText } = useNavigationState();
  const storeGames = useValueFrozenDuringInteraction(useStoreGames());
  const [filter, setFilter] = useState<BrowseFilterId>('all');

  if (tab === 'community') return <CommunityGamesPage query={searchText} />;

  const isSearching = searchText.trim() !== '';
  const games = isSearching
    ? searchGames(storeGames, searchText)
    : storeGames.filter((game) => !isRetiredGame(game));
  const openCategory = (newFilter: BrowseFilterId) => {
    setFilter(newFilter);
    goToPage('home', { tab: 'browse' });
  };
  return (
    <div className="@container">
      {tab === 'browse' ? (
        <BrowseView games={games} query={searchText.trim()} filter={filter} onFilterChange={setFilter} />
      ) : (
        <DiscoverView games={games} isSearching={isSearching} onBrowse={openCategory} />
      )}
    </div>
  );
}
