import { needsNewerLauncher, useLocalGames } from '../data/games/localGames.ts';
import { useIsLive } from '../data/launcher/livePresence.ts';

/**
 * Whether the launcher's update may offer its button, which ends the game and the stream. Once it has kept a game from
 * starting, it is the way back, also over a game that nobody watches.
 */
export function useMayRestart(): boolean {
  const isPlaying = useLocalGames(({ running, launching }) => running.game || launching !== null);
  const isNeeded = useLocalGames(({ failures }) => failures.some(needsNewerLauncher));
  const isLive = useIsLive();
  return !isLive && (isNeeded || !isPlaying);
}
