import type { LivePresence } from '../../../../shared/records/live.ts';
import { createStore, useStore } from '../createStore.ts';

const NOT_LIVE: LivePresence = { live: false, username: '', startedAt: 0, endedAt: 0 };

/** Whether the streamer is live, and since when. After a stream, also when it ended. */
export const livePresence = createStore<LivePresence>(NOT_LIVE, () => {
  let hasReceivedPresence = false;
  const stop = window.api?.onLivePresence((presence) => {
    hasReceivedPresence = true;
    livePresence.set(presence);
  });
  window.api?.livePresenceNow().then(
    (current) =>
      !hasReceivedPresence && livePresence.set(current.live ? { ...current, endedAt: 0 } : NOT_LIVE),
    () => {},
  );
  return () => stop?.();
});

export const useIsLive = () => useStore(livePresence, ({ live }) => live);
