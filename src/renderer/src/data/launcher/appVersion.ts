import { createStore, useStore } from '../createStore.ts';

const appVersion = createStore('', () => {
  const readVersion = async () => appVersion.set((await window.api?.getAppVersion()) ?? '');
  void readVersion().catch(() => {
    // The version stays unknown.
  });
  return () => {};
});

/** The launcher's version. "" until it is known. */
export const useAppVersion = () => useStore(appVersion);
