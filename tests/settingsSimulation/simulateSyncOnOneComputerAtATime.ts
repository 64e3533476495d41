import { createSeededRandom } from '../../local/room/random.ts';
import { createTestClock } from '../../src/main/testClock.ts';
import { createMemoryDisk } from '../memoryDisk.ts';
import { createSimulatedAccounts } from './simulatedAccounts.ts';
import { createSimulatedComputer, type SettingName } from './simulatedComputer.ts';
import { createSettingChangeChecker } from './settingChangeChecker.ts';

const SETTINGS: readonly SettingName[] = ['a gift', 'the volume'];
/** The changes only set these two values, so that settings often return to an earlier value. */
const ALTERNATING_VALUES = [100_001, 100_002];
const SESSION_COUNT = 8;

/**
 * Simulates a streamer who uses one computer after the other. While a computer is in use, its network is bad.
 * It is good again before the streamer changes to the other one. The same `seed` produces the same sessions.
 * Returns the settings that didn't have the streamer's last value.
 */
export async function simulateSyncOnOneComputerAtATime(seed: number): Promise<string[]> {
  const random = createSeededRandom(seed);
  const clock = createTestClock();
  const accounts = createSimulatedAccounts(random, clock, true);
  const changeChecker = {
    ...createSettingChangeChecker(),
    createNewValue: () => random.pick(ALTERNATING_VALUES),
  };
  const settingErrors: string[] = [];
  const simulationDeps = {
    random,
    clock,
    accounts,
    changeChecker,
    reportSettingError: (settingError: string) => void settingErrors.push(settingError),
  };
  const computers = ['pc', 'laptop'].map((name) => ({
    name,
    computer: createSimulatedComputer(name, simulationDeps, createMemoryDisk()),
  }));
  const waitUntilDone = async (action: Promise<unknown>) => {
    let isDone = false;
    void action.finally(() => (isDone = true));
    while (!isDone) await clock.advanceAsync(50);
  };

  accounts.stopNetworkFailures();
  for (const { computer } of computers) await waitUntilDone(computer.signIn('mia'));
  let lastValues = new Map<SettingName, number | undefined>();
  for (let session = 0; session < SESSION_COUNT; session++) {
    const { name, computer } = random.pick(computers);
    await waitUntilDone(computer.syncWithAccount());
    await clock.advanceAsync(6000);
    for (const [setting, value] of lastValues) {
      const currentValue = computer.getStoredSetting(setting);
      if (currentValue !== value)
        settingErrors.push(`${seed}, ${name}: ${setting} is ${currentValue} and not ${value}`);
    }
    accounts.startNetworkFailures();
    for (let change = random.integer(1, 4); change > 0; change--) {
      computer.changeSetting(random.pick(SETTINGS), false);
      await clock.advanceAsync(random.integer(0, 3000));
      if (random.next() < 0.2) await waitUntilDone(computer.restartAfterBeing('killed'));
    }
    lastValues = new Map(SETTINGS.map((setting) => [setting, computer.getStoredSetting(setting)]));
    accounts.stopNetworkFailures();
    // Wait until late uploads have arrived.
    await clock.advanceAsync(20_000);
    await waitUntilDone(computer.syncWithAccount());
  }
  return settingErrors;
}
