import { asRecord } from '../../../../shared/fields.ts';
import type { StudioPrefs } from '../../../../shared/records/launcher.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';

const VOLUME_KEY = 'zl-overlay-volume';
const USERNAME_KEY = 'zl-tiktok-username';

const clampVolume = (value: number) => Math.min(100, Math.max(0, Math.round(value)));

export function readStudioPrefs(): StudioPrefs {
  const volume = Number.parseInt(readStoredText(VOLUME_KEY) ?? '', 10);
  const tiktokUsername = readStoredText(USERNAME_KEY);
  return {
    ...(!Number.isNaN(volume) && { volume: clampVolume(volume) }),
    ...(tiktokUsername && { tiktokUsername }),
  };
}

function saveStudioPrefs({ volume, tiktokUsername }: StudioPrefs) {
  if (volume !== undefined) writeStoredText(VOLUME_KEY, String(volume));
  if (tiktokUsername !== undefined) writeStoredText(USERNAME_KEY, tiktokUsername);
}

/** Changes preferences, on this computer and on the account's others. */
export function changeStudioPrefs(prefs: StudioPrefs) {
  saveStudioPrefs(prefs);
  window.desktop?.ipc.send('prefs:change', 'studio-prefs', { ...prefs });
}

/** Tells the main process how loud widgets should be. It also applies to widgets that are opened later. */
export const sendOverlayVolume = (volume = readStudioPrefs().volume ?? 100) =>
  window.desktop?.ipc.send('audio:sfxVolume', volume / 100);

declare global {
  interface WindowEventMap {
    'zl-studio-prefs-changed': CustomEvent<StudioPrefs>;
  }
}

function normaliseStudioPrefs(raw: unknown): StudioPrefs {
  const { volume, tiktokUsername } = asRecord(raw);
  return {
    ...(typeof volume === 'number' && Number.isFinite(volume) && { volume: clampVolume(volume) }),
    ...(typeof tiktokUsername === 'string' && { tiktokUsername }),
  };
}

/**
 * Replaces the preferences by those of the account that has signed in. Doesn't change the volume of widgets
 * that are already on stream.
 */
export function overwriteStudioPrefsAfterSignIn(raw: unknown) {
  const { volume, tiktokUsername = null } = normaliseStudioPrefs(raw);
  writeStoredText(VOLUME_KEY, volume === undefined ? null : String(volume));
  writeStoredText(USERNAME_KEY, tiktokUsername);
}

/** Applies preferences that have arrived from the account, and notifies Studio. */
export function mergeStudioPrefsFromAccount(raw: unknown) {
  const changedPrefs = normaliseStudioPrefs(raw);
  saveStudioPrefs(changedPrefs);
  if (changedPrefs.volume !== undefined) sendOverlayVolume(changedPrefs.volume);
  window.dispatchEvent(new CustomEvent('zl-studio-prefs-changed', { detail: changedPrefs }));
}

/**
 * Calls `listener` with preferences that have arrived from the account. This window or another one may have
 * received them.
 */
export function onStudioPrefsChangedElsewhere(listener: (prefs: StudioPrefs) => void): () => void {
  const handleEvent = ({ detail: changedPrefs }: CustomEvent<StudioPrefs>) => listener(changedPrefs);
  const handleStorage = ({ key }: StorageEvent) => {
    const { volume = 100, tiktokUsername = '' } = readStudioPrefs();
    if (key === VOLUME_KEY) listener({ volume });
    if (key === USERNAME_KEY) listener({ tiktokUsername });
  };
  window.addEventListener('zl-studio-prefs-changed', handleEvent);
  window.addEventListener('storage', handleStorage);
  return () => {
    window.removeEventListener('zl-studio-prefs-changed', handleEvent);
    window.removeEventListener('storage', handleStorage);
  };
}
