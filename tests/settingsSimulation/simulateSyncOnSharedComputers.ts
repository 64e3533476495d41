import { createSeededRandom } from '../../local/room/random.ts';
import { createTestClock } from '../../src/main/testClock.ts';
import { createSimulatedAccounts } from './simulatedAccounts.ts';
import {
  type SimulatedComputer,
  createSimulatedComputer,
  SAVED_GAME_DATA_NAME,
  SETTING_NAMES,
} from './simulatedComputer.ts';
import { createMemoryDisk } from '../memoryDisk.ts';
import { createSettingChangeChecker } from './settingChangeChecker.ts';
import { UPLOADED_SOUND_ID, SETTINGS } from './settings.ts';

const STREAMERS = ['mia', 'leo'] as const;
const STEP_COUNT = 40;

interface SimulationWithSettingErrors {
  seed: number;
  settingErrors: string[];
  events: string[];
}

/**
 * Simulates two streamers who share computers and change settings, while the network, the disk and the
 * launchers fail at random. The same `seed` produces the same days. Returns what is wrong with the settings
 * in the end, with all events that led there, or null if everything is right.
 */
export async function simulateSyncOnSharedComputers(
  seed: number,
): Promise<SimulationWithSettingErrors | null> {
  const random = createSeededRandom(seed);
  const clock = createTestClock();
  // Simulate either full disks or late uploads, never both. On a full disk, the launcher can't save what it
  // has uploaded. If the upload then arrived late, it would look like a change of another computer.
  const hasFullDisks = seed % 4 === 0;
  /**
   * Whether two launchers use the same files. If both set something for the same game within a second, only
   * one of the changes is kept.
   */
  const hasTwoLaunchers = seed % 4 === 1;
  const accounts = createSimulatedAccounts(random, clock, !hasFullDisks);
  const changeChecker = createSettingChangeChecker();
  const events: string[] = [];
  const settingErrors: string[] = [];
  const reportSettingError = (settingError: string) => void settingErrors.push(settingError);
  const hasLockedFiles = seed % 4 === 2;
  const simulationDeps = { random, clock, accounts, changeChecker, reportSettingError, hasLockedFiles };
  const names = ['pc', 'laptop', ...(hasTwoLaunchers ? ['pc again'] : [])];
  const disk = createMemoryDisk();
  const computers = names.map((name) => ({
    name,
    computer: createSimulatedComputer(name, simulationDeps, name === 'laptop' ? createMemoryDisk() : disk),
  }));
  /**
   * Whether settings are also removed. This happens only in every third simulation: after a removal,
   * `findValueError` must accept more values, and so finds fewer errors.
   */
  const hasRemovals = seed % 3 === 0;

  for (const account of STREAMERS) {
    if (random.next() < 0.3) continue;
    const value = changeChecker.createNewValue();
    const library = [{ id: UPLOADED_SOUND_ID, name: String(value), file: 'boing.mp3' }];
    const setting = { settingName: "a sound's name", documentKey: 'sound-effects', value } as const;
    changeChecker.addChange({ account, previousValues: [], computerName: 'an old one', ...setting });
    const updated_at = '2020-01-01T00:00:00.000Z';
    accounts.addSavedSetting(account, { key: 'sound-effects', value: { library, rules: [] }, updated_at });
  }

  /** Advances the simulated time until the promise has settled. */
  const waitUntilDone = async (action: Promise<unknown>) => {
    let isDone = false;
    void action.catch(() => {}).finally(() => (isDone = true));
    while (!isDone) await clock.advanceAsync(50);
  };
  // Often change settings of the same document, so that changes conflict.
  const { documentName } = SETTINGS[random.pick(SETTING_NAMES)];
  const frequentSettings = SETTING_NAMES.filter((name) => SETTINGS[name].documentName === documentName);
  const changeRandomSetting = ({ changeSetting }: SimulatedComputer) => {
    const settingName = random.pick(random.next() < 0.7 ? frequentSettings : SETTING_NAMES);
    const isRemoved = hasRemovals && random.next() < 0.25;
    changeSetting(settingName, isRemoved);
    return `${settingName} is ${isRemoved ? 'removed' : 'changed'}`;
  };
  const signIn = async (computer: SimulatedComputer) => {
    const account = random.next() < 0.7 ? 'mia' : 'leo';
    await waitUntilDone(computer.signIn(account));
    return `${account} signs in`;
  };
  const actions: readonly (readonly [
    share: number,
    run: (computer: SimulatedComputer) => Promise<string> | string,
  ])[] = [
    [12, changeRandomSetting],
    [1, (computer) => (computer.openGame(), 'the game opens')],
    [2, (computer) => (computer.saveGameData(), 'the game saves')],
    [
      1,
      async (computer) => (
        await waitUntilDone(computer.restartAfterBeing('killed')),
        'the launcher was killed'
      ),
    ],
    [
      1,
      async (computer) => (
        await waitUntilDone(computer.restartAfterBeing('closed')),
        'the launcher was closed'
      ),
    ],
    [2, signIn],
    [1, (computer) => (computer.signOut(), 'somebody signs out')],
    [
      hasFullDisks ? 2 : 0,
      (computer) => (computer.fillDiskFor(random.integer(0, 30_000)), 'the disk is full for a while'),
    ],
    [4, (computer) => (void computer.syncWithAccount(), 'the network returns')],
  ];
  const weightedActions = actions.flatMap(([weight, run]) => Array.from({ length: weight }, () => run));
  for (const { computer } of computers) await signIn(computer);
  for (let step = 0; step < STEP_COUNT; step++) {
    const { name, computer } = random.pick(computers);
    const time = Math.round(clock.now());
    events.push(`${time} ${name}: ${await random.pick(weightedActions)(computer)}`);
    const pause = random.next() < 0.7 ? random.integer(0, 4000) : random.integer(0, 50);
    await clock.advanceAsync(hasTwoLaunchers ? 1500 + pause : pause);
  }
  await clock.advanceAsync(30_000);
  accounts.stopNetworkFailures();

  for (const account of STREAMERS) {
    for (const { computer } of [...computers, ...computers]) {
      await waitUntilDone(computer.signIn(account));
      await waitUntilDone(computer.syncWithAccount());
    }
    // Synchronise once more, so that each computer receives the other one's last uploads.
    for (const { computer } of computers) await waitUntilDone(computer.syncWithAccount());
    await clock.advanceAsync(6000);
    const checkSetting = (setting: string, values: (number | undefined)[]) => {
      const [value] = values;
      if (new Set(values).size > 1) reportSettingError(`${account}: ${setting} is ${values.join(' and ')}`);
      const error = changeChecker.findValueError(account, setting, value);
      if (error) reportSettingError(`${account}: ${setting} ${error}`);
    };
    for (const settingName of SETTING_NAMES) {
      checkSetting(
        settingName,
        computers.flatMap(({ computer }) => [
          computer.getStoredSetting(settingName),
          computer.getSettingOnPage(settingName),
        ]),
      );
    }
    checkSetting(
      SAVED_GAME_DATA_NAME,
      computers.map(({ computer }) => computer.getStoredGameData()),
    );
    for (const [value] of accounts.exportSettingsHistory(account).matchAll(/\b1\d{5}\b/g)) {
      const owner = changeChecker.findAccountThatSet(Number(value));
      if (owner !== account) reportSettingError(`${account}'s account has had ${value} of ${owner}`);
    }
    for (const { name, computer } of computers) {
      const { account: gameAccount, giftSetting, savedData } = computer.getGameState();
      if (gameAccount !== account) continue;
      if (giftSetting !== computer.getStoredSetting('a gift'))
        reportSettingError(`the game on the ${name} plays ${giftSetting}`);
      if (savedData !== computer.getStoredGameData())
        reportSettingError(`the game on the ${name} has ${savedData}`);
    }
  }
  return settingErrors.length > 0 ? { seed, settingErrors, events } : null;
}
