import { useCallback, useRef, useSyncExternalStore } from 'react';
import { contentArea } from './navigation.ts';

const isInUse = () =>
  contentArea.current !== null &&
  (contentArea.current.matches(':hover') || contentArea.current.querySelector(':focus-visible') !== null);

const LEAVING = ['pointerover', 'pointerout', 'focusin', 'focusout'] as const;

/**
 * Keeps the page's arrangement as it is while the streamer's pointer or keyboard is in it: what comes, goes or moves
 * does so once they have left, or when the page is opened again. Nobody presses what has just slipped under the hand.
 */
export function useStill<Value>(value: Value): Value {
  const held = useRef(value);
  /** A page that was hidden behind a game's is up to date when it comes back. */
  const isOpening = useRef(true);

  const follow = useCallback((changed: () => void) => {
    isOpening.current = true;
    for (const event of LEAVING) document.addEventListener(event, changed);
    return () => {
      for (const event of LEAVING) document.removeEventListener(event, changed);
    };
  }, []);

  return useSyncExternalStore(follow, () => {
    if (held.current !== value && (isOpening.current || !isInUse())) held.current = value;
    isOpening.current = false;
    return held.current;
  });
}
