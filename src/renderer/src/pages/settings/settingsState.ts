import { createStore, useStore } from '../../data/createStore.ts';
import { checkForLauncherUpdate } from '../../data/launcher/launcherUpdate.ts';
import type { TextKey } from '../../i18n/index.ts';
import { isStreamerAboutToClick } from '../../ui/pointerActivity.ts';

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

const SHOW_RESULT_MS = 5_000;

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
    return () => showResult(null);
  },
);

export const useSettings = () => useStore(settings);

let hideResultTimer: ReturnType<typeof setInterval> | undefined;

function showResult(result: ActionResult | null) {
  clearInterval(hideResultTimer);
  // Removing the message moves the page up, so wait until the streamer isn't about to click.
  if (result)
    hideResultTimer = setInterval(() => isStreamerAboutToClick() || showResult(null), SHOW_RESULT_MS);
  settings.change({ result });
}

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
  showResult(null);
  settings.change({ isClearing: true });
  const isCleared = (await window.api?.clearCache().catch(() => false)) === true;
  settings.change({ isClearing: false });
  showResult({ text: isCleared ? 'settings.cacheCleared' : 'settings.cacheInUse', isSuccess: isCleared });
}

/** Checks for an update of the launcher. If there is one, the banner below the title bar shows it. */
export async function checkForUpdateNow() {
  showResult(null);
  settings.change({ isChecking: true });
  const checkResult = await checkForLauncherUpdate().catch(() => undefined);
  settings.change({ isChecking: false });
  if (checkResult?.reason === 'dev-build') showResult({ text: 'settings.updateDevBuild', isSuccess: true });
}
