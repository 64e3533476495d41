import { isDynamicActionsGame } from '../../../../shared/actions/playgroundActions.ts';
import type { DynamicActionSet } from '../../../../shared/records/actions.ts';
import { createStore, useStore } from '../createStore.ts';

interface DynamicActions {
  /** The actions that the running Playground game defines. Null if none is running. */
  list: DynamicActionSet | null;
  isReady: boolean;
}

const dynamicActions = createStore<DynamicActions>({ list: null, isReady: false }, () => {
  let isConnected = true;
  let hasNewerList = false;
  const setList = (list: DynamicActionSet | null) => dynamicActions.set({ list, isReady: true });
  const stop = window.api?.onDynamicActions((list) => {
    hasNewerList = true;
    setList(list);
  });
  const initialList = window.api?.getDynamicActions() ?? Promise.resolve(null);
  void initialList
    .catch(() => null)
    .then((list) => {
      if (isConnected && !hasNewerList) setList(list);
    });
  return () => {
    isConnected = false;
    stop?.();
  };
});

const NO_ACTIONS: DynamicActions = { list: null, isReady: true };

/**
 * The actions that a Playground game defines by itself. There are none for other games, whose actions the
 * launcher knows.
 */
export function useDynamicActions(gameId: string): DynamicActions {
  const current = useStore(dynamicActions);
  return isDynamicActionsGame(gameId) ? current : NO_ACTIONS;
}
