import { needsNewerLauncher, useLocalGames } from '../data/games/localGames.ts';
import { useIsLive } from '../data/launcher/livePresence.ts';

/**
 * Whether to offer "Restart" for a downloaded update. The restart would end the running game and the stream,
 * so never offer it while the streamer is live. While a game runs without an audience, offer it only if
 * another game couldn't start because it needs the newer launcher.
 */
export function useCanInstallLauncherUpdate(): boolean {
  const isPlaying = useLocalGames(({ running, launchingGameId }) => running.game || launchingGameId !== null);
  const isNeededByGame = useLocalGames(({ failures }) => failures.some(needsNewerLauncher));
  const isLive = useIsLive();
  return !isLive && (isNeededByGame || !isPlaying);
}
