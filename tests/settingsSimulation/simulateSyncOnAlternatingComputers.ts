import { createSeededRandom } from '../../local/room/random.ts';
import { createTestClock } from '../../src/main/testClock.ts';
import { createMemoryDisk } from '../memoryDisk.ts';
import { type SimulatedAccounts, createSimulatedAccounts } from './simulatedAccounts.ts';
import { createSimulatedComputer, type SettingName } from './simulatedComputer.ts';
import { createSettingChangeChecker } from './settingChangeChecker.ts';

/**
 * One setting from each document. Settings of the same document share one time of change, so this simulation
 * couldn't say which of their values must win.
 */
const SETTINGS: readonly SettingName[] = ['a gift', 'an amount', 'a scene', 'a sound rule', 'the volume'];
const CHANGE_COUNT = 12;
const OFFLINE_MS = 50 * 60_000;

/** Returns accounts whose settings tables can't be reached while `isOffline` returns true. */
const createAccountsWithOutages = (
  accounts: SimulatedAccounts,
  isOffline: () => boolean,
): SimulatedAccounts => ({
  ...accounts,
  openSettingsTable(account) {
    const table = accounts.openSettingsTable(account);
    return {
      read: async () => (isOffline() ? null : table.read()),
      readUpdateTimes: async () => (isOffline() ? null : table.readUpdateTimes()),
      write: async (upload) => (isOffline() ? 'unanswered' : table.write(upload)),
    };
  },
});

/**
 * Simulates a streamer with two computers that are both open all day. The streamer alternates between them
 * and changes a setting at once, before the computer has received the other one's changes. At some time, one
 * or both are offline for up to 50 minutes. The same `seed` produces the same day. Returns the settings that
 * don't have the streamer's last value.
 */
export async function simulateSyncOnAlternatingComputers(seed: number): Promise<string[]> {
  const random = createSeededRandom(seed);
  const clock = createTestClock();
  const accounts = createSimulatedAccounts(random, clock, false);
  accounts.stopNetworkFailures();
  const changeChecker = createSettingChangeChecker();
  const settingErrors: string[] = [];
  const reportSettingError = (settingError: string) => void settingErrors.push(settingError);
  let offlineComputers: readonly string[] = [];
  const computers = ['pc', 'laptop'].map((name) => {
    const accountsWithOutages = createAccountsWithOutages(accounts, () => offlineComputers.includes(name));
    const simulationDeps = {
      random,
      clock,
      accounts: accountsWithOutages,
      changeChecker,
      reportSettingError,
      areClocksRight: true,
    };
    return { name, computer: createSimulatedComputer(name, simulationDeps, createMemoryDisk()) };
  });
  const waitUntilDone = async (action: Promise<unknown>) => {
    let isDone = false;
    void action.finally(() => (isDone = true));
    while (!isDone) await clock.advanceAsync(50);
  };

  for (const { computer } of computers) await waitUntilDone(computer.signIn('mia'));
  const lastValues = new Map<SettingName, number | undefined>();
  const firstOfflineChange = random.integer(0, CHANGE_COUNT);
  for (let change = 0; change < CHANGE_COUNT; change++) {
    if (change === firstOfflineChange) offlineComputers = random.pick([['pc'], ['laptop'], ['pc', 'laptop']]);
    const { computer } = random.pick(computers);
    const setting = random.pick(SETTINGS);
    if (random.next() < 0.5) void computer.returnToWindow();
    computer.changeSetting(setting, false);
    lastValues.set(setting, computer.getStoredSetting(setting));
    await clock.advanceAsync(offlineComputers.length > 0 ? OFFLINE_MS / CHANGE_COUNT : 30_000);
    if (random.next() < 0.2)
      await waitUntilDone(computer.restartAfterBeing(random.pick(['closed', 'killed'])));
  }
  offlineComputers = [];
  for (const { computer } of [...computers, ...computers]) {
    await clock.advanceAsync(60_000);
    await waitUntilDone(computer.returnToWindow());
  }
  for (const { name, computer } of computers) {
    for (const [setting, value] of lastValues) {
      const currentValue = computer.getStoredSetting(setting);
      if (currentValue !== value)
        settingErrors.push(`${seed}, ${name}: ${setting} is ${currentValue} and not ${value}`);
    }
  }
  return settingErrors;
}
