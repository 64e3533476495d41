import { createStore, type Store } from '../createStore.ts';

/**
 * Whether the launcher's window is minimized or hidden behind the running game. Endless animations should
 * pause then, because they would slow down the game.
 */
export const isLauncherHidden: Store<boolean> = createStore(false, () => {
  const stop = window.desktop?.ipc.on('launcher:behind', (isHidden) => isLauncherHidden.set(isHidden));
  return () => stop?.();
});

/** Sets a class on the root element by which style sheets pause their animations. */
export const pauseAnimationsWhileHidden = () =>
  isLauncherHidden.subscribe((isHidden) => document.documentElement.classList.toggle('is-behind', isHidden));
