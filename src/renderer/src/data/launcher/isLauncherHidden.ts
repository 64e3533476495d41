import { createStore, type Store } from '../createStore.ts';

/** Nobody sees the launcher's window: it is minimised, or behind the running game. What moves without end rests. */
export const isLauncherHidden: Store<boolean> = createStore(false, () => {
  const stop = window.desktop?.ipc.on('launcher:behind', (isBehind) => isLauncherHidden.set(isBehind));
  return () => stop?.();
});

/** Endless animations read it from the root element. */
export const pauseAnimationsWhileHidden = () =>
  isLauncherHidden.subscribe((isBehind) => document.documentElement.classList.toggle('is-behind', isBehind));
