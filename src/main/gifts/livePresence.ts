import type { LivePresenceNow } from '../../shared/records/live.ts';
import type { Clock } from '../clock.ts';
import type { Surfaces } from '../windows/surfaces.ts';

const SAME_STREAM_MS = 6 * 3_600_000;

/** Since when the streamer is live, for the launcher page. */
export interface LivePresenceKeeper {
  publishPresence(live: boolean, username: string): void;
  now(): LivePresenceNow;
}

export function createPresence(
  { toMain }: Pick<Surfaces, 'toMain'>,
  clock: Pick<Clock, 'now'>,
): LivePresenceKeeper {
  let presence: LivePresenceNow = { live: false, username: '', startedAt: 0 };
  return {
    publishPresence(live, username) {
      const at = clock.now();
      // Whoever comes back from the relay after a long evening starts anew.
      const isSame = presence.live && at - presence.startedAt <= SAME_STREAM_MS;
      const startedAt = live && !isSame ? at : presence.startedAt;
      presence = live ? { live, username, startedAt } : { live, username: '', startedAt: 0 };
      toMain('live:presence', { live, username, startedAt, endedAt: live ? 0 : at });
    },
    now: () => presence,
  };
}
