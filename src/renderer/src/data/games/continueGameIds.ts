import { useMemo } from 'react';
import { useStoreGames } from './gameList.ts';
import { useLocalGames } from './localGames.ts';
import { useRecentGames } from './recentGames.ts';

/**
 * The games that the streamer may want to go on playing: those launched last, then the other installed ones.
 */
export function useContinueGameIds(): readonly string[] {
  const games = useStoreGames();
  const recent = useRecentGames();
  const installed = useLocalGames((shelf) => shelf.installed);
  return useMemo(() => {
    const ids = games.map(({ id }) => id);
    return [
      ...new Set([...recent.filter((id) => ids.includes(id)), ...ids.filter((id) => installed.has(id))]),
    ];
  }, [games, recent, installed]);
}
