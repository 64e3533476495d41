import { asRecord, asText } from '../../shared/fields.ts';
import type { Store, Stores } from './stores.ts';

export interface LastInstallAttempt {
  /** The version of the last launcher installer that was run. "" before the first one. */
  version: string;
}

export const openLastInstallAttempt = (stores: Stores): Store<LastInstallAttempt> =>
  stores.openStore('tried-update', (raw) => ({ version: asText(asRecord(raw).version) ?? '' }));
