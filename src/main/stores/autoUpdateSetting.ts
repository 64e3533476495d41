import { asRecord } from '../../shared/fields.ts';
import type { SettingsStore, SettingsStores } from './stores.ts';

export interface AutoUpdateSetting {
  /** Whether the launcher checks for updates of itself automatically. */
  on: boolean;
}

export const openAutoUpdateStore = (stores: SettingsStores): SettingsStore<AutoUpdateSetting> =>
  stores.openSettingsStore('auto-update', (raw) => ({ on: asRecord(raw).on !== false }));
