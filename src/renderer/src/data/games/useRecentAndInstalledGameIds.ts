import { useMemo } from 'react';
import { useStoreGames } from './gameList.ts';
import { useLocalGames } from './localGames.ts';
import { useRecentGames } from './recentGames.ts';

/**
 * The games that the streamer may want to go on playing: those launched last, then the other installed ones.
 */
export function useRecentAndInstalledGameIds(): readonly string[] {
  const games = useStoreGames();
  const recentIds = useRecentGames();
  const installedIds = useLocalGames((localGames) => localGames.installed);
  return useMemo(() => {
    const ids = games.map(({ id }) => id);
    return [
      ...new Set([
        ...recentIds.filter((id) => ids.includes(id)),
        ...ids.filter((id) => installedIds.has(id)),
      ]),
    ];
  }, [games, recentIds, installedIds]);
}
