import {
  SETTING_KEYS,
  type SettingKey,
  type SettingRow,
  type SettingsMeeting,
} from '../../../../shared/records/launcher.ts';
import type { SettingRowTime, SettingsTable } from './settingsTable.ts';

/** Changes come in bursts: a slider, a text being typed. */
const QUIET_MS = 2_000;
const RETRY_MS = 60_000;
/** Whenever another computer has just saved, its settings are read first. It won't do so forever. */
const MOST_READINGS = 3;

export interface SettingsTableSyncDeps {
  table: SettingsTable;
  /** Brings the account's rows and this computer's settings together; without rows only tells what is new here. */
  mergeSettings(keys: readonly SettingKey[], rows: SettingRow[] | null): Promise<SettingsMeeting['uploads']>;
  noteUploaded(key: SettingKey, updatedAt: string): Promise<void>;
  /** Answers how to stop it. */
  after(ms: number, run: () => void): () => void;
}

/** How the settings of one account and those of this computer are kept the same. */
export interface SettingsTableSync {
  /** Reads the account's, and uploads what it lacks. Never fails; what didn't work is tried again. */
  syncAll(): Promise<void>;
  /** The same, unless the account has nothing new: its settings may be large. */
  syncIfChanged(): Promise<void>;
  /** Uploads a document once it has stopped changing. */
  upload(key: SettingKey): void;
  stop(): void;
}

export function createSettingsTableSync({
  table,
  mergeSettings,
  noteUploaded,
  after,
}: SettingsTableSyncDeps): SettingsTableSync {
  const waiting = new Map<SettingKey, () => void>();
  /** When each of the account's rows was saved, as this computer has last taken or written it. */
  const seen = new Map<string, number>();
  const noteRow = ({ key, updated_at: at }: SettingRowTime) => seen.set(key, Date.parse(at));
  const isNews = ({ key, updated_at: at }: SettingRowTime) => seen.get(key) !== Date.parse(at);
  let stopRetry = () => {};
  let meeting: Promise<void> | undefined;
  let isStopped = false;

  const tryLater = () => {
    stopRetry();
    if (!isStopped) stopRetry = after(RETRY_MS, () => void syncAll());
  };

  /** `outdated` when the account's settings must be read again. */
  const bring = async (keys: readonly SettingKey[], rows: SettingRow[] | null) => {
    const uploads = await mergeSettings(keys, rows);
    rows?.forEach(noteRow);
    // One that never gets through holds up no other.
    const outcomes = await Promise.all(
      uploads.map(async (upload) => {
        if (isStopped) return 'taken';
        const outcome = await table.write(upload);
        if (outcome === 'taken') {
          noteRow(upload);
          await noteUploaded(upload.key, upload.updated_at);
        }
        return outcome;
      }),
    );
    if (outcomes.includes('outdated')) return 'outdated';
    return outcomes.includes('unanswered') ? 'unanswered' : 'done';
  };

  const readAndBring = async () => {
    for (let readings = 0; readings < MOST_READINGS && !isStopped; readings++) {
      const rows = await table.read();
      if (!rows) break;
      if (isStopped) return;
      const outcome = await bring(SETTING_KEYS, rows);
      if (outcome === 'done') return;
      if (outcome === 'unanswered') break;
    }
    tryLater();
  };

  const syncAll = (): Promise<void> => {
    if (isStopped) return Promise.resolve();
    meeting ??= readAndBring()
      .catch(tryLater)
      .finally(() => (meeting = undefined));
    return meeting;
  };

  const uploadNow = async (key: SettingKey) => {
    const outcome = await bring([key], null);
    if (outcome === 'unanswered') return tryLater();
    if (outcome === 'done') return;
    // A meeting that is under way may have begun before this change.
    await meeting;
    await syncAll();
  };

  return {
    syncAll,
    async syncIfChanged() {
      const times = await table.readTimes();
      // What can't be told now is asked again later.
      if (!times || times.some(isNews)) await syncAll();
    },
    upload(key) {
      waiting.get(key)?.();
      if (isStopped) return;
      waiting.set(
        key,
        after(QUIET_MS, () => void uploadNow(key).catch(tryLater)),
      );
    },
    stop() {
      isStopped = true;
      stopRetry();
      for (const stopWaiting of waiting.values()) stopWaiting();
    },
  };
}
