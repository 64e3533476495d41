import { expect, test } from 'vitest';
import { playDays } from '../../../../../tests/computers/playDays.ts';
import { playSessions } from '../../../../../tests/computers/playSessions.ts';
import { playTurns } from '../../../../../tests/computers/playTurns.ts';

/** `RUNS=3000 npm run unit -- accountMeetings` plays as many after a change of what is saved or brought to the account. */
const RUNS = Number(process.env.RUNS ?? 200);

test('whatever happens, a change is lost only to another one of the same setting, and nothing gets into another account', async () => {
  const wrong = [];
  for (let seed = 1; seed <= RUNS; seed++) wrong.push(await playDays(seed));
  expect(wrong.filter(Boolean)).toEqual([]);
}, 600_000);

test('what is put back while the service fails stays as the streamer sets it later, on whichever computer', async () => {
  const wrong = [];
  for (let seed = 1; seed <= RUNS; seed++) wrong.push(...(await playSessions(seed)));
  expect(wrong).toEqual([]);
}, 600_000);

test('of two computers that are open all day, the change that was made last stands, also after one was offline', async () => {
  const wrong = [];
  for (let seed = 1; seed <= RUNS; seed++) wrong.push(...(await playTurns(seed)));
  expect(wrong).toEqual([]);
}, 600_000);
