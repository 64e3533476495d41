import { createStore, useStore } from '../createStore.ts';

const appVersion = createStore('', () => {
  const readVersion = async () => appVersion.set((await window.api?.getAppVersion()) ?? '');
  void readVersion().catch(() => {
    // The version couldn't be read, so it stays unknown.
  });
  return () => {};
});

/** The launcher's version. "" until it is known. */
export const useAppVersion = () => useStore(appVersion);
