import { useState } from 'react';
import { goToPage, useNavigationState, useSelectedTab } from '../../app/navigation.ts';
import { useStableLayout } from '../../app/useStableLayout.ts';
import { searchGames, useStoreGames } from '../../data/games/gameList.ts';
import { isRetiredGame, type BrowseFilter } from '../../data/games/storeGame.ts';
import { BrowseView } from './BrowseView.tsx';
import { CommunityGamesPage } from './CommunityGamesPage.tsx';
import { DiscoverView } from './DiscoverView.tsx';

/** All games there are: to discover, to browse, and those that other streamers have made. */
export function StorePage() {
  const tab = useSelectedTab('home');
  const { searchText } = useNavigationState();
  const store = useStableLayout(useStoreGames());
  const [filter, setFilter] = useState<BrowseFilter>('all');

  if (tab === 'community') return <CommunityGamesPage query={searchText} />;

  const isSearching = searchText.trim() !== '';
  const games = isSearching ? searchGames(store, searchText) : store.filter((game) => !isRetiredGame(game));
  const browse = (wanted: BrowseFilter) => {
    setFilter(wanted);
    goToPage('home', { tab: 'browse' });
  };
  return (
    <div className="@container">
      {tab === 'browse' ? (
        <BrowseView games={games} query={searchText.trim()} filter={filter} onFilter={setFilter} />
      ) : (
        <DiscoverView games={games} isSearching={isSearching} onBrowse={browse} />
      )}
    </div>
  );
}
