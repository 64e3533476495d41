import type { WidgetActionResult } from '../../../../shared/records/actions.ts';
import { createStore, useStore } from '../../data/createStore.ts';

// How long a notice is shown, in ms.
const SUCCESS_MS = 3500;
const FAILURE_MS = 7000;

/**
 * The result of the last action that a widget has requested from the game. Null when there is nothing to
 * show: each notice disappears after a few seconds.
 */
const shownResult = createStore<WidgetActionResult | null>(null, () => {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const unsubscribe = window.desktop?.ipc.on('studio:widget-fire', (newResult) => {
    // Ignore other failures, such as an invalid request: the streamer can't do anything about them.
    if (!newResult || (!newResult.ok && newResult.reason !== 'other-game' && newResult.reason !== 'no-game'))
      return;
    clearTimeout(timer);
    shownResult.set(newResult);
    timer = setTimeout(() => shownResult.set(null), newResult.ok ? SUCCESS_MS : FAILURE_MS);
  });
  return () => {
    unsubscribe?.();
    clearTimeout(timer);
  };
});

export const useWidgetActionResult = () => useStore(shownResult);
