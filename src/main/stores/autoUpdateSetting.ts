import { asRecord } from '../../shared/fields.ts';
import type { Store, Stores } from './stores.ts';

export interface AutoUpdateSetting {
  /** Whether the launcher checks for updates of itself automatically. */
  on: boolean;
}

export const openAutoUpdateSetting = (stores: Stores): Store<AutoUpdateSetting> =>
  stores.openStore('auto-update', (raw) => ({ on: asRecord(raw).on !== false }));
