import type { Clock } from '../../clock.ts';
import type { Launcher } from '../../launcher.ts';

/** Many close one game before they start the next, and the stream's connection ends with it. */
const BETWEEN_GAMES_MS = 600_000;

/** Tells whether viewers are waiting: while there is a stream, and for a while after a closed game has ended it. */
export function createOnAir(
  { game, stream }: Pick<Launcher, 'game' | 'stream'>,
  clock: Pick<Clock, 'now'>,
): () => boolean {
  let hasPlayed = false;
  let endedAt = -Infinity;
  game.watch((now) => {
    if (now) hasPlayed = true;
  });
  stream.watch((now, before) => {
    if (now && !before) hasPlayed = game.value !== null;
    if (!now && before && hasPlayed && game.value === null) endedAt = clock.now();
  });
  return () => stream.value !== null || clock.now() - endedAt < BETWEEN_GAMES_MS;
}
