import { createStore, useStore } from '../../data/createStore.ts';
import { checkForLauncherUpdate } from '../../data/launcher/launcherUpdate.ts';
import type { TextKey } from '../../i18n/index.ts';

interface SettingsState {
  /** Null until the operating system has reported this. */
  startsAtLogin: boolean | null;
  /** Empty until it has been loaded, like the version. */
  installFolder: string;
  version: string;
  isChecking: boolean;
  isClearing: boolean;
  /** The result of the last action. Shown for some seconds. */
  result: ActionResult | null;
}

interface ActionResult {
  text: TextKey;
  isSuccess: boolean;
}

const settings = createStore<SettingsState>(
  {
    startsAtLogin: null,
    installFolder: '',
    version: '',
    isChecking: false,
    isClearing: false,
    result: null,
  },
  () => {
    const loadValue = <Value>(request: Promise<Value> | undefined, setValue: (response: Value) => void) =>
      void request?.then(setValue).catch(() => {});
    loadValue(window.api?.getLaunchOnStartup(), (startsAtLogin) => settings.change({ startsAtLogin }));
    loadValue(window.api?.getInstallDir(), (installFolder) => settings.change({ installFolder }));
    loadValue(window.api?.getAppVersion(), (version) => settings.change({ version }));
    return clearResult;
  },
);

export const useSettings = () => useStore(settings);

export const clearResult = () => settings.change({ result: null });

/**
 * Sets whether the launcher starts with the computer. The operating system may refuse that, so its response
 * decides what the switch shows.
 */
export async function setStartsAtLogin(isOn: boolean) {
  settings.change({ startsAtLogin: isOn });
  const startsAtLogin = await window.api?.setLaunchOnStartup(isOn).catch(() => !isOn);
  if (startsAtLogin !== undefined) settings.change({ startsAtLogin });
}

export async function clearCache() {
  settings.change({ isClearing: true, result: null });
  const isCleared = (await window.api?.clearCache().catch(() => false)) === true;
  settings.change({
    isClearing: false,
    result: { text: isCleared ? 'settings.cacheCleared' : 'settings.cacheInUse', isSuccess: isCleared },
  });
}

/** Checks for an update of the launcher. If there is one, the banner below the title bar shows it. */
export async function checkForUpdateNow() {
  settings.change({ isChecking: true, result: null });
  const checkResult = await checkForLauncherUpdate().catch(() => undefined);
  settings.change({
    isChecking: false,
    ...(checkResult?.reason === 'dev-build' && {
      result: { text: 'settings.updateDevBuild', isSuccess: true },
    }),
  });
}
