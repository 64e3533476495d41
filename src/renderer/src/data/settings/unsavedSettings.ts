import { createStore, useStore } from '../createStore.ts';

const stuck = createStore<boolean>(false, (): (() => void) => {
  const ipc = window.desktop?.ipc;
  if (!ipc) return () => {};
  void ipc.invoke('settings:get-stuck').then(stuck.set, () => {});
  return ipc.on('settings:stuck', stuck.set);
});

/** Whether the disk keeps refusing what the streamer changes. */
export const useHasUnsavedSettings = () => useStore(stuck);
