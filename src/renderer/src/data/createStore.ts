import { useSyncExternalStore } from 'react';

/**
 * State outside of React components. A value in a store stays when the components that show it are removed.
 */
export interface Store<State> extends ReadableStore<State> {
  set(state: State): void;
  /** Replaces the given fields of the state and keeps the others. */
  change(changes: Partial<State>): void;
}

/** A store that can be read but not changed. */
export interface ReadableStore<State> {
  get(): State;
  /** Returns a function that ends the subscription. */
  subscribe(listener: (state: State) => void): () => void;
}

/**
 * Creates a store. For a store that mirrors data from elsewhere, such as the main process, `connectToSource`
 * subscribes to that source and returns a function that unsubscribes. The store calls `connectToSource` when
 * it gets its first listener, and the returned function when its last listener has gone. `connectToSource`
 * must also load the current value, because the store has missed all changes since it was last connected.
 */
export function createStore<State>(initialState: State, connectToSource?: () => () => void): Store<State> {
  let state = initialState;
  let disconnect: (() => void) | undefined;
  const listeners = new Set<(state: State) => void>();

  const set = (nextState: State) => {
    if (Object.is(nextState, state)) return;
    state = nextState;
    for (const listener of listeners) {
      try {
        listener(state);
      } catch (error) {
        // Go on with the other listeners.
        console.error('A listener to a store failed', error);
      }
    }
  };
  return {
    get: () => state,
    set,
    change: (changes) => set({ ...state, ...changes }),
    subscribe(listener) {
      // Wrap the listener: a `Set` would keep only one entry if the same function subscribed twice.
      const subscription = (nextState: State) => listener(nextState);
      listeners.add(subscription);
      if (listeners.size === 1) disconnect = connectToSource?.();
      return () => {
        if (!listeners.delete(subscription) || listeners.size > 0) return;
        disconnect?.();
        disconnect = undefined;
      };
    },
  };
}

/**
 * Returns the store's state, or the part of it that `select` returns. The component renders again when this
 * value changes. `select` must not create a new object or array in each call: that would count as a change
 * each time.
 */
export function useStore<State>(store: ReadableStore<State>): State;
export function useStore<State, Part>(store: ReadableStore<State>, select: (state: State) => Part): Part;
export function useStore<State, Part>(
  store: ReadableStore<State>,
  select?: (state: State) => Part,
): State | Part {
  return useSyncExternalStore(store.subscribe, () => (select ? select(store.get()) : store.get()));
}
