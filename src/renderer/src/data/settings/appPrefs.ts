import { asRecord } from '../../../../shared/fields.ts';
import type { AppPrefs, AppSwitches } from '../../../../shared/records/launcher.ts';
import { getLocale, isSupportedLocale, selectLocale } from '../../i18n/index.ts';
import { createStore, useStore } from '../createStore.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';

const STORAGE_KEY = 'zl-app-prefs';

const readSwitches = (raw: unknown): AppSwitches => {
  const { autoUpdate, notifications, streakReminders } = asRecord(raw);
  return {
    autoUpdate: autoUpdate !== false,
    notifications: notifications !== false,
    streakReminders: streakReminders !== false,
  };
};

/**
 * Reads the preferences. A switch is on unless it is `false`. An unknown language is replaced by the current
 * one.
 */
export function normaliseAppPrefs(raw: unknown): AppPrefs {
  const { locale } = asRecord(raw);
  return { ...readSwitches(raw), locale: isSupportedLocale(locale) ? locale : getLocale() };
}

function readStoredSwitches(): AppSwitches {
  try {
    return readSwitches(JSON.parse(readStoredText(STORAGE_KEY) ?? '{}'));
  } catch {
    return readSwitches({});
  }
}

const appSwitches = createStore<AppSwitches>(readStoredSwitches(), () => {
  // Read the preferences again when they are changed in Studio, which is another window.
  const applyStoredSwitches = ({ key }: StorageEvent) =>
    key === STORAGE_KEY && appSwitches.set(readStoredSwitches());
  window.addEventListener('storage', applyStoredSwitches);
  appSwitches.set(readStoredSwitches());
  return () => window.removeEventListener('storage', applyStoredSwitches);
});

export const useAppSwitches = (): AppSwitches => useStore(appSwitches);
export const getAppPrefs = (): AppPrefs => ({ ...readStoredSwitches(), locale: getLocale() });

/** Stores the preferences on this computer and applies them. */
export function applyAppPrefsLocally({ locale, ...newSwitches }: AppPrefs) {
  writeStoredText(STORAGE_KEY, JSON.stringify(newSwitches));
  appSwitches.set(newSwitches);
  window.api?.setAutoUpdate(newSwitches.autoUpdate);
  selectLocale(locale);
}

/** Changes some preferences, on this computer and on the account's others. */
export function setAppPrefs(changes: Partial<AppPrefs>) {
  applyAppPrefsLocally({ ...getAppPrefs(), ...changes });
  window.desktop?.ipc.send('prefs:change', 'app-prefs', changes);
}
