import { useValueFrozenDuringInteraction } from '../../app/useValueFrozenDuringInteraction.ts';
import { useRecentAndInstalledGameIds } from '../../data/games/useRecentAndInstalledGameIds.ts';
import { useStoreGames } from '../../data/games/gameList.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';

/** The store's games. The list doesn't change while the streamer is using the page. */
export const useHomeGames = (): readonly StoreGame[] => useValueFrozenDuringInteraction(useStoreGames());

/** The games that the streamer will probably play next, the most likely one first. */
export function useGamesToContinue(): readonly StoreGame[] {
  const games = useHomeGames();
  return useValueFrozenDuringInteraction(useRecentAndInstalledGameIds())
    .map((id) => games.find((game) => game.id === id))
    .filter((game) => game !== undefined);
}
