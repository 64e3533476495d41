import { createStore, useStore } from '../createStore.ts';

const version = createStore('', () => {
  const read = async () => version.set((await window.api?.getAppVersion()) ?? '');
  void read().catch(() => {
    // It stays unknown.
  });
  return () => {};
});

/** The launcher's own; "" until it is known. */
export const useAppVersion = () => useStore(version);
