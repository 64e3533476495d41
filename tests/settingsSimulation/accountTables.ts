import type { Random } from '../../local/room/random.ts';
import type { Clock } from '../../src/main/clock.ts';
import type { SettingsTable } from '../../src/renderer/src/data/settings/settingsTable.ts';
import type { SettingRow, SettingUpload } from '../../src/shared/records/launcher.ts';

export interface AccountTables {
  /** As a launcher reaches it: slowly, with old answers, or with none. */
  open(account: string): SettingsTable;
  /** As an earlier launcher has left it. */
  put(account: string, row: SettingRow): void;
  /** All that has ever been in an account. */
  everything(account: string): string;
  recover(): void;
  worsen(): void;
}

/** The settings of all accounts, and the way there. `isEverLate`: an upload may arrive long after it was given up. */
export function createAccountTables(random: Random, clock: Clock, isEverLate: boolean): AccountTables {
  const versions = new Map<string, Map<string, SettingRow>[]>();
  let isWell = false;
  const happens = (share: number) => !isWell && random.next() < share;
  const travel = () =>
    new Promise<void>((done) => {
      if (isWell) done();
      else clock.after(happens(0.3) ? random.whole(0, 9000) : 0, done);
    });
  const versionsOf = (account: string) => {
    const known = versions.get(account) ?? [new Map()];
    versions.set(account, known);
    return known;
  };
  const rowsOf = (account: string) => versionsOf(account).at(-1) ?? new Map<string, SettingRow>();
  const put = (account: string, { key, value, updated_at }: SettingRow) => {
    const row = structuredClone({ key, value, updated_at });
    versionsOf(account).push(new Map([...rowsOf(account), [key, row]]));
  };
  return {
    put,
    everything: (account) => JSON.stringify(versionsOf(account).map((rows) => [...rows.values()])),
    recover: () => void (isWell = true),
    worsen: () => void (isWell = false),
    open: (account) => ({
      readTimes() {
        return this.read();
      },
      async read() {
        await travel();
        if (happens(0.2)) return null;
        const rows = happens(0.25) ? random.pick(versionsOf(account)) : rowsOf(account);
        await travel();
        return [...rows.values()];
      },
      async write(upload: SettingUpload) {
        const arrive = () => {
          if ((rowsOf(account).get(upload.key)?.updated_at ?? null) !== upload.over) return 'outdated';
          put(account, upload);
          return 'taken';
        };
        await travel();
        if (happens(0.2)) {
          if (isEverLate && happens(0.5)) clock.after(random.whole(0, 20_000), arrive);
          return 'unanswered';
        }
        const outcome = arrive();
        await travel();
        return happens(0.2) ? 'unanswered' : outcome;
      },
    }),
  };
}
