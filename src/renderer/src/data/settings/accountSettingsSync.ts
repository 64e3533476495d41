// Synchronises the settings on this computer with the account's settings table.
//
// Example: the streamer has changed a gift's action on this computer, and a sound on another one.
// 1. `settingsTable.read` loads all rows of the table.
// 2. `mergeIntoLocalSettings` applies the new sound here. It returns the changed action, because the table
//    lacks it.
// 3. `settingsTable.write` uploads the action. If yet another computer has changed that row meanwhile,
//    everything begins again.

import {
  SETTING_KEYS,
  type SettingKey,
  type AccountSettingRow,
  type AccountSettingsMergeResult,
} from '../../../../shared/records/launcher.ts';
import type { SettingRowTime, AccountSettingsTable } from './accountSettingsTable.ts';

/**
 * How long a setting must be unchanged before it is uploaded, in ms. Sliders and text fields change it many
 * times in a row.
 */
const UPLOAD_DELAY_MS = 2_000;
const RETRY_MS = 60_000;
/**
 * How many times the table is read in a row, because another computer keeps changing it. After that, the
 * launcher waits a minute.
 */
const MAX_READS = 3;

export interface AccountSettingsSyncDeps {
  settingsTable: AccountSettingsTable;
  /**
   * Merges the table's rows with this computer's settings. Returns the settings that must be uploaded. If
   * `rows` is null, it only returns what has changed here.
   */
  mergeIntoLocalSettings(
    keys: readonly SettingKey[],
    rows: AccountSettingRow[] | null,
  ): Promise<AccountSettingsMergeResult['uploads']>;
  /** Called when a setting has been uploaded. */
  onUploaded(key: SettingKey, updatedAt: string): Promise<void>;
  /** Calls `run` after `ms`. Returns a function that cancels this. */
  runAfter(ms: number, run: () => void): () => void;
}

/** Synchronises the settings of one account. */
export interface AccountSettingsSync {
  /**
   * Merges all settings and uploads those that have changed here. Never rejects. After an error, tries again
   * a minute later.
   */
  syncAll(): Promise<void>;
  /**
   * Calls `syncAll` if the table has new rows. First reads only their times, because the settings may be
   * large.
   */
  syncIfChanged(): Promise<void>;
  /** Uploads a setting as soon as it hasn't changed for 2 s. */
  upload(key: SettingKey): void;
  stop(): void;
}

export function createAccountSettingsSync({
  settingsTable,
  mergeIntoLocalSettings,
  onUploaded,
  runAfter,
}: AccountSettingsSyncDeps): AccountSettingsSync {
  const pendingUploads = new Map<SettingKey, () => void>();
  /**
   * When each of the table's rows was saved, as far as this computer knows. If the table contains another
   * time, the row has changed.
   */
  const knownRowTimes = new Map<string, number>();
  const rememberRowTime = ({ key, updated_at: time }: SettingRowTime) =>
    knownRowTimes.set(key, Date.parse(time));
  const isNewRow = ({ key, updated_at: time }: SettingRowTime) => knownRowTimes.get(key) !== Date.parse(time);
  let cancelRetry = () => {};
  let currentSync: Promise<void> | undefined;
  let isStopped = false;

  const retryLater = () => {
    cancelRetry();
    if (!isStopped) cancelRetry = runAfter(RETRY_MS, () => void syncAll());
  };

  /** Returns "outdated" if the table must be read again. */
  const mergeAndUpload = async (keys: readonly SettingKey[], rows: AccountSettingRow[] | null) => {
    const uploads = await mergeIntoLocalSettings(keys, rows);
    rows?.forEach(rememberRowTime);
    // Upload the settings at the same time, so that a failed upload doesn't delay the others.
    const results = await Promise.all(
      uploads.map(async (upload) => {
        if (isStopped) return 'saved';
        const result = await settingsTable.write(upload);
        if (result === 'saved') {
          rememberRowTime(upload);
          await onUploaded(upload.key, upload.updated_at);
        }
        return result;
      }),
    );
    if (results.includes('outdated')) return 'outdated';
    return results.includes('unanswered') ? 'unanswered' : 'done';
  };

  const readAndMerge = async () => {
    for (let reads = 0; reads < MAX_READS && !isStopped; reads++) {
      const rows = await settingsTable.read();
      if (!rows) break;
      if (isStopped) return;
      const result = await mergeAndUpload(SETTING_KEYS, rows);
      if (result === 'done') return;
      if (result === 'unanswered') break;
    }
    retryLater();
  };

  const syncAll = (): Promise<void> => {
    if (isStopped) return Promise.resolve();
    currentSync ??= readAndMerge()
      .catch(retryLater)
      .finally(() => (currentSync = undefined));
    return currentSync;
  };

  const uploadNow = async (key: SettingKey) => {
    const result = await mergeAndUpload([key], null);
    if (result === 'unanswered') return retryLater();
    if (result === 'done') return;
    // If a synchronisation is already running, it may have read the settings before this change. So wait for
    // it and start another one.
    await currentSync;
    await syncAll();
  };

  return {
    syncAll,
    async syncIfChanged() {
      const times = await settingsTable.readUpdateTimes();
      // If the request has failed, `syncAll` will try again.
      if (!times || times.some(isNewRow)) await syncAll();
    },
    upload(key) {
      pendingUploads.get(key)?.();
      if (isStopped) return;
      pendingUploads.set(
        key,
        runAfter(UPLOAD_DELAY_MS, () => void uploadNow(key).catch(retryLater)),
      );
    },
    stop() {
      isStopped = true;
      cancelRetry();
      for (const cancelUpload of pendingUploads.values()) cancelUpload();
    },
  };
}
