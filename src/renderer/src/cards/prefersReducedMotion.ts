import { useSyncExternalStore } from 'react';

const QUERY = '(prefers-reduced-motion: reduce)';

/** Nothing may move by itself on this computer. */
export const prefersStill = () => {
  try {
    return matchMedia(QUERY).matches;
  } catch {
    return false;
  }
};

const follow = (changed: () => void) => {
  const query = matchMedia(QUERY);
  query.addEventListener('change', changed);
  return () => query.removeEventListener('change', changed);
};

/** The same for what is moving already when the streamer changes their mind. */
export const usePrefersStill = () => useSyncExternalStore(follow, prefersStill);
