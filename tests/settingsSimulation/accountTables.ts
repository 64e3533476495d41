import type { Random } from '../../local/room/random.ts';
import type { Clock } from '../../src/main/clock.ts';
import type { SettingsTable } from '../../src/renderer/src/data/settings/settingsTable.ts';
import type { AccountSettingRow, SettingUpload } from '../../src/shared/records/launcher.ts';

export interface AccountTables {
  /** Returns the table as a launcher reaches it: requests are slow, return outdated rows, or fail. */
  openTable(account: string): SettingsTable;
  /** Adds a row that an earlier launcher has saved. */
  addRow(account: string, row: AccountSettingRow): void;
  /** Returns everything that was ever saved in an account, as text. */
  exportHistory(account: string): string;
  stopFailing(): void;
  startFailing(): void;
}

/**
 * Creates the settings tables of all accounts. With `hasLateUploads`, an upload may arrive long after the
 * launcher has given up on it.
 */
export function createAccountTables(random: Random, clock: Clock, hasLateUploads: boolean): AccountTables {
  const versions = new Map<string, Map<string, AccountSettingRow>[]>();
  let isReliable = false;
  const happensRandomly = (probability: number) => !isReliable && random.next() < probability;
  const waitForNetwork = () =>
    new Promise<void>((resolve) => {
      if (isReliable) resolve();
      else clock.after(happensRandomly(0.3) ? random.integer(0, 9000) : 0, resolve);
    });
  const getVersions = (account: string) => {
    const accountVersions = versions.get(account) ?? [new Map()];
    versions.set(account, accountVersions);
    return accountVersions;
  };
  const getRows = (account: string) => getVersions(account).at(-1) ?? new Map<string, AccountSettingRow>();
  const addRow = (account: string, { key, value, updated_at }: AccountSettingRow) => {
    const row = structuredClone({ key, value, updated_at });
    getVersions(account).push(new Map([...getRows(account), [key, row]]));
  };
  return {
    addRow,
    exportHistory: (account) => JSON.stringify(getVersions(account).map((rows) => [...rows.values()])),
    stopFailing: () => void (isReliable = true),
    startFailing: () => void (isReliable = false),
    openTable: (account) => ({
      readTimes() {
        return this.read();
      },
      async read() {
        await waitForNetwork();
        if (happensRandomly(0.2)) return null;
        const rows = happensRandomly(0.25) ? random.pick(getVersions(account)) : getRows(account);
        await waitForNetwork();
        return [...rows.values()];
      },
      async write(upload: SettingUpload) {
        const storeUpload = () => {
          if ((getRows(account).get(upload.key)?.updated_at ?? null) !== upload.over) return 'outdated';
          addRow(account, upload);
          return 'taken';
        };
        await waitForNetwork();
        if (happensRandomly(0.2)) {
          if (hasLateUploads && happensRandomly(0.5)) clock.after(random.integer(0, 20_000), storeUpload);
          return 'unanswered';
        }
        const outcome = storeUpload();
        await waitForNetwork();
        return happensRandomly(0.2) ? 'unanswered' : outcome;
      },
    }),
  };
}
