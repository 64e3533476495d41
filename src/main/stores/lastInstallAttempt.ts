import { asRecord, asText } from '../../shared/fields.ts';
import type { SettingsStore, SettingsStores } from './stores.ts';

export interface LastInstallAttempt {
  /** The version of the last launcher installer that was run. "" before the first one. */
  version: string;
}

export const openLastInstallAttemptStore = (stores: SettingsStores): SettingsStore<LastInstallAttempt> =>
  stores.openSettingsStore('tried-update', (raw) => ({ version: asText(asRecord(raw).version) ?? '' }));
