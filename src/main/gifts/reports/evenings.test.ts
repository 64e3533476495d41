import { expect, test } from 'vitest';
import { playEvening } from '../../../../tests/evening/playEvening.ts';

/** `EVENINGS=1000 npm run unit -- src/main/gifts/reports/evenings` plays as many after a change of what is saved or sent. */
const EVENINGS = Number(process.env.EVENINGS ?? 100);

test.each([
  [
    'whatever happens on an evening, each gift that was heard is in the account once, under its game and stream',
    1,
    false,
  ],
  ['the same when two launchers are in one room, and one after the other ends and comes back', 4, true],
])(
  '%s',
  async (_, part, isShared) => {
    const wrong = [];
    for (let seed = 1; seed <= EVENINGS / part; seed++) wrong.push(await playEvening(seed, isShared));
    expect(wrong.filter(Boolean)).toEqual([]);
  },
  600_000,
);
