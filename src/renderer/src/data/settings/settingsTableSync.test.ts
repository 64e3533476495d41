import { expect, test } from 'vitest';
import { simulateDays } from '../../../../../tests/settingsSimulation/simulateDays.ts';
import { simulateSessions } from '../../../../../tests/settingsSimulation/simulateSessions.ts';
import { simulateTurns } from '../../../../../tests/settingsSimulation/simulateTurns.ts';

/** `RUNS=3000 npm run unit -- accountMeetings` plays as many after a change of what is saved or brought to the account. */
const RUNS = Number(process.env.RUNS ?? 200);

test('whatever happens, a change is lost only to another one of the same setting, and nothing gets into another account', async () => {
  const failures = [];
  for (let seed = 1; seed <= RUNS; seed++) failures.push(await simulateDays(seed));
  expect(failures.filter(Boolean)).toEqual([]);
}, 600_000);

test('what is put back while the service fails stays as the streamer sets it later, on whichever computer', async () => {
  const failures = [];
  for (let seed = 1; seed <= RUNS; seed++) failures.push(...(await simulateSessions(seed)));
  expect(failures).toEqual([]);
}, 600_000);

test('of two computers that are open all day, the change that was made last stands, also after one was offline', async () => {
  const failures = [];
  for (let seed = 1; seed <= RUNS; seed++) failures.push(...(await simulateTurns(seed)));
  expect(failures).toEqual([]);
}, 600_000);
