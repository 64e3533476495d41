import { fieldsOf } from '../../../../shared/fields.ts';
import type { StudioPrefs } from '../../../../shared/records/launcher.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';

const VOLUME = 'zl-overlay-volume';
const USERNAME = 'zl-tiktok-username';

const asVolume = (value: number) => Math.min(100, Math.max(0, Math.round(value)));

export function readStudioPrefs(): StudioPrefs {
  const volume = Number.parseInt(readStoredText(VOLUME) ?? '', 10);
  const tiktokUsername = readStoredText(USERNAME);
  return {
    ...(!Number.isNaN(volume) && { volume: asVolume(volume) }),
    ...(tiktokUsername && { tiktokUsername }),
  };
}

function keepStudioPrefs({ volume, tiktokUsername }: StudioPrefs) {
  if (volume !== undefined) writeStoredText(VOLUME, String(volume));
  if (tiktokUsername !== undefined) writeStoredText(USERNAME, tiktokUsername);
}

/** Here, and on the account's other computers. */
export function changeStudioPrefs(prefs: StudioPrefs) {
  keepStudioPrefs(prefs);
  window.desktop?.ipc.send('prefs:change', 'studio-prefs', { ...prefs });
}

/** Every place on the stream that opens later hears it from the main process. */
export const sendOverlayVolume = (volume = readStudioPrefs().volume ?? 100) =>
  window.desktop?.ipc.send('audio:sfxVolume', volume / 100);

declare global {
  interface WindowEventMap {
    'zl-studio-prefs-changed': CustomEvent<StudioPrefs>;
  }
}

function normalise(raw: unknown): StudioPrefs {
  const { volume, tiktokUsername } = fieldsOf(raw);
  return {
    ...(typeof volume === 'number' && Number.isFinite(volume) && { volume: asVolume(volume) }),
    ...(typeof tiktokUsername === 'string' && { tiktokUsername }),
  };
}

/** For the account that signs in. Whatever is on stream stays as loud as it is. */
export function replaceStudioPrefs(raw: unknown) {
  const { volume, tiktokUsername = null } = normalise(raw);
  writeStoredText(VOLUME, volume === undefined ? null : String(volume));
  writeStoredText(USERNAME, tiktokUsername);
}

/** Takes the account's version over, and tells an open Studio what is new. */
export function applyStudioPrefs(raw: unknown) {
  const detail = normalise(raw);
  keepStudioPrefs(detail);
  if (detail.volume !== undefined) sendOverlayVolume(detail.volume);
  window.dispatchEvent(new CustomEvent('zl-studio-prefs-changed', { detail }));
}

/** Hears what the account has brought, whichever of the launcher's windows has taken it over. */
export function onStudioPrefs(take: (prefs: StudioPrefs) => void): () => void {
  const hear = ({ detail }: CustomEvent<StudioPrefs>) => take(detail);
  const hearOther = ({ key }: StorageEvent) => {
    const { volume = 100, tiktokUsername = '' } = readStudioPrefs();
    if (key === VOLUME) take({ volume });
    if (key === USERNAME) take({ tiktokUsername });
  };
  window.addEventListener('zl-studio-prefs-changed', hear);
  window.addEventListener('storage', hearOther);
  return () => {
    window.removeEventListener('zl-studio-prefs-changed', hear);
    window.removeEventListener('storage', hearOther);
  };
}
