import { useMemo } from 'react';
import { useStoreGames } from './gameList.ts';

/** The store's games by id. */
export function useGameTitles(): ReadonlyMap<string, string> {
  const games = useStoreGames();
  return useMemo(() => new Map(games.map(({ id, title }) => [id, title])), [games]);
}
