import { expect, test } from 'vitest';
import { playEvening } from '../../../tests/evening/playEvening.ts';

/** `EVENINGS=1000 npm run unit -- src/main/gifts/evenings` plays as many after a change of what is saved or sent. */
const EVENINGS = Number(process.env.EVENINGS ?? 100);

test('whatever happens on an evening, each gift that was heard is in the account once, under its game and stream', async () => {
  const wrong = [];
  for (let seed = 1; seed <= EVENINGS; seed++) wrong.push(await playEvening(seed));
  expect(wrong.filter(Boolean)).toEqual([]);
}, 600_000);
