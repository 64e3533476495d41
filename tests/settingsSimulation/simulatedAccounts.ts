import type { Random } from '../../local/room/random.ts';
import type { Clock } from '../../src/main/clock.ts';
import type { AccountSettingsTable } from '../../src/renderer/src/data/settings/accountSettingsTable.ts';
import type { AccountSettingRow, SettingUpload } from '../../src/shared/records/launcher.ts';

export interface SimulatedAccounts {
  /** Returns the table as a launcher reaches it: requests are slow, return outdated rows, or fail. */
  openSettingsTable(account: string): AccountSettingsTable;
  /** Adds a row that an earlier launcher has saved. */
  addSavedSetting(account: string, row: AccountSettingRow): void;
  /** Returns everything that was ever saved in an account, as text. */
  exportSettingsHistory(account: string): string;
  stopNetworkFailures(): void;
  startNetworkFailures(): void;
}

/**
 * Creates the settings tables of all accounts. With `hasLateUploads`, an upload may arrive long after the
 * launcher has given up on it.
 */
export function createSimulatedAccounts(
  random: Random,
  clock: Clock,
  hasLateUploads: boolean,
): SimulatedAccounts {
  const settingsHistoryByAccount = new Map<string, Map<string, AccountSettingRow>[]>();
  let isNetworkReliable = false;
  const happensRandomly = (probability: number) => !isNetworkReliable && random.next() < probability;
  const waitForNetwork = () =>
    new Promise<void>((resolve) => {
      if (isNetworkReliable) resolve();
      else clock.after(happensRandomly(0.3) ? random.integer(0, 9000) : 0, resolve);
    });
  const getSettingsHistory = (account: string) => {
    const settingsHistory = settingsHistoryByAccount.get(account) ?? [new Map()];
    settingsHistoryByAccount.set(account, settingsHistory);
    return settingsHistory;
  };
  const getCurrentSettings = (account: string) =>
    getSettingsHistory(account).at(-1) ?? new Map<string, AccountSettingRow>();
  const addSavedSetting = (account: string, { key, value, updated_at }: AccountSettingRow) => {
    const row = structuredClone({ key, value, updated_at });
    getSettingsHistory(account).push(new Map([...getCurrentSettings(account), [key, row]]));
  };
  return {
    addSavedSetting,
    exportSettingsHistory: (account) =>
      JSON.stringify(getSettingsHistory(account).map((rows) => [...rows.values()])),
    stopNetworkFailures: () => void (isNetworkReliable = true),
    startNetworkFailures: () => void (isNetworkReliable = false),
    openSettingsTable: (account) => ({
      readUpdateTimes() {
        return this.read();
      },
      async read() {
        await waitForNetwork();
        if (happensRandomly(0.2)) return null;
        const rows = happensRandomly(0.25)
          ? random.pick(getSettingsHistory(account))
          : getCurrentSettings(account);
        await waitForNetwork();
        return [...rows.values()];
      },
      async write(upload: SettingUpload) {
        const storeUpload = () => {
          if ((getCurrentSettings(account).get(upload.key)?.updated_at ?? null) !== upload.over)
            return 'outdated';
          addSavedSetting(account, upload);
          return 'saved';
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
