import { fieldsOf } from '../../../../shared/fields.ts';
import type { AppPrefs, AppSwitches } from '../../../../shared/records/launcher.ts';
import { getLocale, isSupportedLocale, selectLocale } from '../../i18n/index.ts';
import { createStore, useStore } from '../createStore.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';

const STORAGE_KEY = 'zl-app-prefs';

const readSwitches = (raw: unknown): AppSwitches => {
  const { autoUpdate, notifications, streakReminders } = fieldsOf(raw);
  return {
    autoUpdate: autoUpdate !== false,
    notifications: notifications !== false,
    streakReminders: streakReminders !== false,
  };
};

/** Each switch is on unless it is plainly off; a language that we don't speak changes nothing. */
export function normaliseAppPrefs(raw: unknown): AppPrefs {
  const { locale } = fieldsOf(raw);
  return { ...readSwitches(raw), locale: isSupportedLocale(locale) ? locale : getLocale() };
}

function stored(): AppSwitches {
  try {
    return readSwitches(JSON.parse(readStoredText(STORAGE_KEY) ?? '{}'));
  } catch {
    return readSwitches({});
  }
}

const switches = createStore<AppSwitches>(stored(), () => {
  // Studio is another window with the same settings.
  const takeOver = ({ key }: StorageEvent) => key === STORAGE_KEY && switches.set(stored());
  window.addEventListener('storage', takeOver);
  switches.set(stored());
  return () => window.removeEventListener('storage', takeOver);
});

export const useAppPrefs = (): AppSwitches => useStore(switches);
export const getAppPrefs = (): AppPrefs => ({ ...stored(), locale: getLocale() });

/** Puts them in force on this computer. */
export function applyAppPrefs({ locale, ...rest }: AppPrefs) {
  writeStoredText(STORAGE_KEY, JSON.stringify(rest));
  switches.set(rest);
  window.api?.setAutoUpdate(rest.autoUpdate);
  selectLocale(locale);
}

/** Changes some of them, here and on the account's other computers. */
export function setAppPrefs(part: Partial<AppPrefs>) {
  applyAppPrefs({ ...getAppPrefs(), ...part });
  window.desktop?.ipc.send('prefs:change', 'app-prefs', part);
}
