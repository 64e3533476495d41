import { useStableLayout } from '../../app/useStableLayout.ts';
import { useContinueGameIds } from '../../data/games/continueGameIds.ts';
import { useStoreGames } from '../../data/games/gameList.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';

/** The store's games, which keep their places while the streamer is on the page. */
export const useHomeGames = (): readonly StoreGame[] => useStableLayout(useStoreGames());

/** What the streamer will most likely play next, the likeliest first. */
export function useNextGames(): readonly StoreGame[] {
  const games = useHomeGames();
  return useStableLayout(useContinueGameIds())
    .map((id) => games.find((game) => game.id === id))
    .filter((game) => game !== undefined);
}
