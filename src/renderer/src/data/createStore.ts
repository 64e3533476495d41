import { useSyncExternalStore } from 'react';

/** One value that outlives the components that show it. */
export interface Store<State> extends ReadableStore<State> {
  set(state: State): void;
  /** Replaces the named fields and leaves the others. */
  change(part: Partial<State>): void;
}

/** A store that only its owner changes. */
export interface ReadableStore<State> {
  get(): State;
  /** Answers the way to stop listening. */
  subscribe(listener: (state: State) => void): () => void;
}

/**
 * `follow` connects the store with what it mirrors, for as long as somebody listens, and answers how to disconnect.
 * It reads the whole current value first: nobody was there to hear of earlier changes.
 */
export function createStore<State>(initial: State, follow?: () => () => void): Store<State> {
  let state = initial;
  let disconnect: (() => void) | undefined;
  const listeners = new Set<(state: State) => void>();

  const set = (next: State) => {
    if (Object.is(next, state)) return;
    state = next;
    for (const listener of listeners) {
      try {
        listener(state);
      } catch (error) {
        // The others still need to know.
        console.error('A listener to a store failed', error);
      }
    }
  };
  return {
    get: () => state,
    set,
    change: (part) => set({ ...state, ...part }),
    subscribe(listener) {
      // Two subscriptions of one function are two.
      const own = (next: State) => listener(next);
      listeners.add(own);
      if (listeners.size === 1) disconnect = follow?.();
      return () => {
        if (!listeners.delete(own) || listeners.size > 0) return;
        disconnect?.();
        disconnect = undefined;
      };
    },
  };
}

/**
 * Draws the component again whenever the store, or the part of it that `select` picks out, is another value.
 * `select` only picks: what it would make anew at each call never counts as the same.
 */
export function useStore<State>(store: ReadableStore<State>): State;
export function useStore<State, Part>(store: ReadableStore<State>, select: (state: State) => Part): Part;
export function useStore<State, Part>(
  store: ReadableStore<State>,
  select?: (state: State) => Part,
): State | Part {
  return useSyncExternalStore(store.subscribe, () => (select ? select(store.get()) : store.get()));
}
