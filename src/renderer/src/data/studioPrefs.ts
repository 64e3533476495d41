import { isRecord } from '../../../shared/fields.ts';
import { readStored, writeStored } from './storedText.ts';

const VOLUME = 'zl-overlay-volume';
const USERNAME = 'zl-tiktok-username';

/** What Studio remembers of the streamer on all of the account's computers. */
export interface StudioPrefs {
  /** Of all overlays, 0 to 100. */
  volume?: number;
  /** As typed. */
  tiktokUsername?: string;
}

const asVolume = (value: number) => Math.min(100, Math.max(0, Math.round(value)));

export function readStudioPrefs(): StudioPrefs {
  const volume = Number.parseInt(readStored(VOLUME) ?? '', 10);
  const tiktokUsername = readStored(USERNAME);
  return {
    ...(!Number.isNaN(volume) && { volume: asVolume(volume) }),
    ...(tiktokUsername && { tiktokUsername }),
  };
}

export function keepStudioPrefs({ volume, tiktokUsername }: StudioPrefs) {
  if (volume !== undefined) writeStored(VOLUME, String(volume));
  if (tiktokUsername !== undefined) writeStored(USERNAME, tiktokUsername);
}

declare global {
  interface WindowEventMap {
    'zl-studio-prefs-changed': CustomEvent<StudioPrefs>;
  }
}

/** Takes the account's version over, and tells an open Studio what is new. */
export function applyStudioPrefs(raw: unknown) {
  const { volume, tiktokUsername } = isRecord(raw) ? raw : {};
  const detail: StudioPrefs = {
    ...(typeof volume === 'number' && Number.isFinite(volume) && { volume: asVolume(volume) }),
    ...(typeof tiktokUsername === 'string' && { tiktokUsername }),
  };
  keepStudioPrefs(detail);
  window.dispatchEvent(new CustomEvent('zl-studio-prefs-changed', { detail }));
}
