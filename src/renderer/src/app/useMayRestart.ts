import { needsLauncher, useGameShelf } from '../data/games/gameShelf.ts';
import { useIsLive } from '../data/launcher/livePresence.ts';

/**
 * Whether the launcher's update may offer its button, which ends the game and the stream. Once it has kept a game from
 * starting, it is the way back, also over a game that nobody watches.
 */
export function useMayRestart(): boolean {
  const isPlaying = useGameShelf(({ running, launching }) => running.game || launching !== null);
  const isNeeded = useGameShelf(({ failures }) => failures.some(needsLauncher));
  const isLive = useIsLive();
  return !isLive && (isNeeded || !isPlaying);
}
