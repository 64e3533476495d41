// Keeps the settings in all windows the same as those in the account, which the streamer's other computers
// use too.

import type { StudioAndAppPrefs } from '../../../../shared/records/launcher.ts';
import { supabaseClient } from '../account/supabaseClient.ts';
import { createStore, useStore } from '../createStore.ts';
import { type AccountSettingsSync, createAccountSettingsSync } from './accountSettingsSync.ts';
import { checkSettingsWhenStreamerReturns } from './settingsCheck.ts';
import { getAppPrefs, applyAppPrefsLocally, normaliseAppPrefs } from './appPrefs.ts';
import { openAccountSettingsTable } from './accountSettingsTable.ts';
import {
  mergeStudioPrefsFromAccount,
  readStudioPrefs,
  overwriteStudioPrefsAfterSignIn,
} from './studioPrefs.ts';

interface SyncState {
  /** Null while nobody is signed in. */
  userId: string | null;
  /** Whether the settings on this computer belong to the signed-in account. */
  areSettingsReady: boolean;
}

const syncState = createStore<SyncState>({ userId: null, areSettingsReady: false });
let accountSettingsSync: AccountSettingsSync | null = null;
let stopListeners = () => {};

/** False while pages would still show another account's settings. */
export const useAreSettingsReady = (userId: string | undefined) =>
  useStore(syncState, (state) => state.areSettingsReady && state.userId === userId);

function applyPrefs({ 'app-prefs': app, 'studio-prefs': studio }: StudioAndAppPrefs) {
  if (app) applyAppPrefsLocally(normaliseAppPrefs({ ...getAppPrefs(), ...app }));
  if (studio) mergeStudioPrefsFromAccount(studio);
}

const runAfter = (ms: number, run: () => void) => {
  const timer = setTimeout(run, ms);
  return () => clearTimeout(timer);
};

/**
 * Merges the account's settings with those on this computer. Never rejects. After an error, tries again
 * later.
 */
export const syncSettings = (): Promise<void> => accountSettingsSync?.syncAll() ?? Promise.resolve();

/**
 * Reads newer settings from the account whenever the streamer comes back to this computer. Not to be called
 * in the capture window: it has no connection to the account, so it would tell Studio too early that the
 * check is done.
 */
export const syncSettingsWhenStreamerReturns = () =>
  checkSettingsWhenStreamerReturns(async () => accountSettingsSync?.syncIfChanged());

function startAccountSettingsSync(userId: string) {
  const ipc = window.desktop?.ipc;
  if (!supabaseClient || !ipc) return;
  const newSync = createAccountSettingsSync({
    settingsTable: openAccountSettingsTable(userId),
    async mergeIntoLocalSettings(keys, rows) {
      const { uploads, prefs } = await ipc.invoke('cloud:meet', userId, keys, rows);
      if (newSync === accountSettingsSync) applyPrefs(prefs);
      return uploads;
    },
    onUploaded: (key, updatedAt) => ipc.invoke('cloud:uploaded', userId, key, updatedAt),
    runAfter,
  });
  accountSettingsSync = newSync;
  const stopChanges = window.api?.onCloudLocalChanged(({ key }) => newSync.upload(key));
  const syncWhenOnline = () => void newSync.syncAll();
  window.addEventListener('online', syncWhenOnline);
  stopListeners = () => {
    stopChanges?.();
    window.removeEventListener('online', syncWhenOnline);
  };
  void newSync.syncAll();
}

/**
 * Starts to synchronise the settings of the account that has signed in. Only to be called in the launcher's
 * window, which does this for all windows.
 */
export async function startSettingsSync(userId: string) {
  if (syncState.get().userId === userId) return;
  stopSettingsSync();
  syncState.set({ userId, areSettingsReady: false });
  const localPrefs = { 'studio-prefs': { ...readStudioPrefs() }, 'app-prefs': { ...getAppPrefs() } };
  const prefs = await window.desktop?.ipc.invoke('cloud:open', userId, localPrefs).catch(() => null);
  if (syncState.get().userId !== userId) return;
  if (prefs) {
    applyAppPrefsLocally(normaliseAppPrefs(prefs['app-prefs']));
    overwriteStudioPrefsAfterSignIn(prefs['studio-prefs']);
  }
  syncState.change({ areSettingsReady: true });
  startAccountSettingsSync(userId);
}

export function stopSettingsSync() {
  stopListeners();
  stopListeners = () => {};
  accountSettingsSync?.stop();
  accountSettingsSync = null;
  syncState.set({ userId: null, areSettingsReady: false });
}
