import { createStore, type Store } from '../createStore.ts';

/** Nobody sees the launcher's window: it is minimised, or behind the running game. What moves without end rests. */
export const behind: Store<boolean> = createStore(false, () => {
  const stop = window.desktop?.ipc.on('launcher:behind', (isBehind) => behind.set(isBehind));
  return () => stop?.();
});

/** Endless animations read it from the root element. */
export const restWhileBehind = () =>
  behind.subscribe((isBehind) => document.documentElement.classList.toggle('is-behind', isBehind));
