import { createStore, useStore } from '../createStore.ts';

const hasUnsavedSettings = createStore<boolean>(false, (): (() => void) => {
  const ipc = window.desktop?.ipc;
  if (!ipc) return () => {};
  void ipc.invoke('settings:get-stuck').then(hasUnsavedSettings.set, () => {});
  return ipc.on('settings:stuck', hasUnsavedSettings.set);
});

/** Whether settings can't be saved, because writing to the disk keeps failing. */
export const useHasUnsavedSettings = () => useStore(hasUnsavedSettings);
