import { useFrozenWhilePageInUse } from '../../app/useFrozenWhilePageInUse.ts';
import { useGameIdsToContinue } from '../../data/games/useGameIdsToContinue.ts';
import { useStoreGames } from '../../data/games/gameList.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';

/** The store's games. The list doesn't change while the streamer is using the page. */
export const useHomeGames = (): readonly StoreGame[] => useFrozenWhilePageInUse(useStoreGames());

/** The games that the streamer will probably play next, the most likely one first. */
export function useGamesToContinue(): readonly StoreGame[] {
  const games = useHomeGames();
  return useFrozenWhilePageInUse(useGameIdsToContinue())
    .map((id) => games.find((game) => game.id === id))
    .filter((game) => game !== undefined);
}
