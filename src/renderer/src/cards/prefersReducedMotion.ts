import { useSyncExternalStore } from 'react';

const QUERY = '(prefers-reduced-motion: reduce)';

/** Whether the system is set to reduce animations. */
export const prefersReducedMotion = () => {
  try {
    return matchMedia(QUERY).matches;
  } catch {
    return false;
  }
};

const subscribe = (onChange: () => void) => {
  const query = matchMedia(QUERY);
  query.addEventListener('change', onChange);
  return () => query.removeEventListener('change', onChange);
};

/** Like `prefersReducedMotion`, but renders the component again when the setting changes. */
export const usePrefersReducedMotion = () => useSyncExternalStore(subscribe, prefersReducedMotion);
