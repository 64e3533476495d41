import { asRecord } from '../../../../shared/fields.ts';
import {
  type AppPrefs,
  type AppSwitches,
  DEFAULT_APP_SWITCHES,
} from '../../../../shared/records/launcher.ts';
import { getLocale, isSupportedLocale, selectLocale } from '../../i18n/index.ts';
import { createStore, useStore } from '../createStore.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';

const STORAGE_KEY = 'zl-app-prefs';

export const APP_SWITCH_NAMES = Object.keys(DEFAULT_APP_SWITCHES) as (keyof AppSwitches)[];

function readSwitches(raw: unknown): AppSwitches {
  const stored = asRecord(raw);
  const switches = { ...DEFAULT_APP_SWITCHES };
  for (const name of APP_SWITCH_NAMES) {
    const isOn = stored[name];
    if (typeof isOn === 'boolean') switches[name] = isOn;
  }
  return switches;
}

/** Reads the preferences. Invalid switches get their default, and an unknown language the current one. */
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
