import type { LivePresence } from '../../../../shared/records/live.ts';
import { createStore, useStore } from '../createStore.ts';

const NOT_LIVE: LivePresence = { live: false, username: '', startedAt: 0, endedAt: 0 };

/** Whether the streamer is live, and since when; after a stream, when it began and ended. */
export const livePresence = createStore<LivePresence>(NOT_LIVE, () => {
  let hasHeard = false;
  const stop = window.api?.onLivePresence((presence) => {
    hasHeard = true;
    livePresence.set(presence);
  });
  window.api?.livePresenceNow().then(
    (now) => !hasHeard && livePresence.set(now.live ? { ...now, endedAt: 0 } : NOT_LIVE),
    () => {},
  );
  return () => stop?.();
});

export const useIsLive = () => useStore(livePresence, ({ live }) => live);
