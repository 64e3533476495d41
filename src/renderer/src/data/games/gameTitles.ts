import { useMemo } from 'react';
import { useStoreGames } from './gameList.ts';

/** The titles of the store's games, by the game's id. */
export function useGameTitles(): ReadonlyMap<string, string> {
  const games = useStoreGames();
  return useMemo(() => new Map(games.map(({ id, title }) => [id, title])), [games]);
}
