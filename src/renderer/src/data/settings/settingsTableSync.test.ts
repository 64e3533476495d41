import { expect, test } from 'vitest';
import { simulateSharedComputers } from '../../../../../tests/settingsSimulation/simulateSharedComputers.ts';
import { simulateOneComputerAtATime } from '../../../../../tests/settingsSimulation/simulateOneComputerAtATime.ts';
import { simulateAlternatingComputers } from '../../../../../tests/settingsSimulation/simulateAlternatingComputers.ts';

/**
 * The number of simulations. After changes to how settings are saved or synchronised, run more of them:
 * `RUNS=3000 npm run unit -- settingsTableSync`.
 */
const RUNS = Number(process.env.RUNS ?? 200);

test('a change is only ever replaced by another change of the same setting, and no setting gets into another account', async () => {
  const failures = [];
  for (let seed = 1; seed <= RUNS; seed++) failures.push(await simulateSharedComputers(seed));
  expect(failures.filter(Boolean)).toEqual([]);
}, 600_000);

test('a setting that was changed back while the service failed keeps the value that the streamer sets later, on any computer', async () => {
  const failures = [];
  for (let seed = 1; seed <= RUNS; seed++) failures.push(...(await simulateOneComputerAtATime(seed)));
  expect(failures).toEqual([]);
}, 600_000);

test('if two computers are used in turn, the last change wins, even after one of them was offline', async () => {
  const failures = [];
  for (let seed = 1; seed <= RUNS; seed++) failures.push(...(await simulateAlternatingComputers(seed)));
  expect(failures).toEqual([]);
}, 600_000);
