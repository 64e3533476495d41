import { expect, test } from 'vitest';
import { simulateSyncOnSharedComputers } from '../../../../../tests/settingsSimulation/simulateSyncOnSharedComputers.ts';
import { simulateSyncOnOneComputerAtATime } from '../../../../../tests/settingsSimulation/simulateSyncOnOneComputerAtATime.ts';
import { simulateSyncOnAlternatingComputers } from '../../../../../tests/settingsSimulation/simulateSyncOnAlternatingComputers.ts';

/**
 * The number of simulations. After changes to how settings are saved or synchronised, run more of them:
 * `RUNS=3000 npm run unit -- accountSettingsSync`.
 */
const RUNS = Number(process.env.RUNS ?? 200);

test('a change is only ever replaced by another change of the same setting, and no setting gets into another account', async () => {
  const failures = [];
  for (let seed = 1; seed <= RUNS; seed++) failures.push(await simulateSyncOnSharedComputers(seed));
  expect(failures.filter(Boolean)).toEqual([]);
}, 600_000);

test('a setting that was changed back while the service failed keeps the value that the streamer sets later, on any computer', async () => {
  const failures = [];
  for (let seed = 1; seed <= RUNS; seed++) failures.push(...(await simulateSyncOnOneComputerAtATime(seed)));
  expect(failures).toEqual([]);
}, 600_000);

test('if two computers are used in turn, the last change wins, even after one of them was offline', async () => {
  const failures = [];
  for (let seed = 1; seed <= RUNS; seed++) failures.push(...(await simulateSyncOnAlternatingComputers(seed)));
  expect(failures).toEqual([]);
}, 600_000);
