import type { Clock } from '../../clock.ts';
import type { Launcher } from '../../launcher.ts';

/**
 * How long viewers are assumed to wait after a game was closed, in ms. Many streamers close a game before
 * they start the next one, and the connection to the stream ends with the game.
 */
const MAX_VIEWER_WAIT_MS = 600_000;

/**
 * Returns a function that tells whether viewers may be waiting for a game. This is the case during a stream,
 * also while the launcher is still connecting to it, and for some minutes after the stream's connection has
 * ended with a game.
 */
export function createViewersWaitingForGameCheck(
  { game, stream }: Pick<Launcher, 'game' | 'stream'>,
  clock: Pick<Clock, 'now'>,
): () => boolean {
  let hasGameRunDuringStream = false;
  let streamAndGameEndedAt = -Infinity;
  game.subscribe((current) => {
    if (current) hasGameRunDuringStream = true;
  });
  stream.subscribe((current, previous) => {
    if (current && !previous) hasGameRunDuringStream = game.value !== null;
    if (!current && previous && hasGameRunDuringStream && game.value === null)
      streamAndGameEndedAt = clock.now();
  });
  return () => stream.value !== null || clock.now() - streamAndGameEndedAt < MAX_VIEWER_WAIT_MS;
}
