import { isDynamicActionsGame } from '../../../../shared/actions/playgroundActions.ts';
import type { DynamicActionSet } from '../../../../shared/records/actions.ts';
import { createStore, useStore } from '../createStore.ts';

interface DynamicActions {
  /** What the running Playground game declares; null while none does. */
  list: DynamicActionSet | null;
  isReady: boolean;
}

const declared = createStore<DynamicActions>({ list: null, isReady: false }, () => {
  let isFollowed = true;
  let isOutdated = false;
  const take = (list: DynamicActionSet | null) => declared.set({ list, isReady: true });
  const stop = window.api?.onDynamicActions((list) => {
    isOutdated = true;
    take(list);
  });
  const asked = window.api?.getDynamicActions() ?? Promise.resolve(null);
  void asked
    .catch(() => null)
    .then((list) => {
      if (isFollowed && !isOutdated) take(list);
    });
  return () => {
    isFollowed = false;
    stop?.();
  };
});

const NONE: DynamicActions = { list: null, isReady: true };

/** The actions that a game's file brings along; none for a game whose actions are known. */
export function useDynamicActions(gameId: string): DynamicActions {
  const now = useStore(declared);
  return isDynamicActionsGame(gameId) ? now : NONE;
}
