import type { WidgetActionResult } from '../../../../shared/records/actions.ts';
import { createStore, useStore } from '../../data/createStore.ts';

// How long a notice is shown, in ms.
const SUCCESS_MS = 3500;
const FAILURE_MS = 7000;

/**
 * Tells the streamer whether the action that a widget requested has run in the game. Null when there is
 * nothing to show: each notice disappears after a few seconds.
 */
const notice = createStore<WidgetActionResult | null>(null, () => {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const unsubscribe = window.desktop?.ipc.on('studio:widget-fire', (newNotice) => {
    // Ignore other failures, such as an invalid request: the streamer can't do anything about them.
    if (!newNotice || (!newNotice.ok && newNotice.reason !== 'other-game' && newNotice.reason !== 'no-game'))
      return;
    clearTimeout(timer);
    notice.set(newNotice);
    timer = setTimeout(() => notice.set(null), newNotice.ok ? SUCCESS_MS : FAILURE_MS);
  });
  return () => {
    unsubscribe?.();
    clearTimeout(timer);
  };
});

export const useFireNotice = () => useStore(notice);
