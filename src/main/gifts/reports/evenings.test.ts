import { expect, test } from 'vitest';
import { type EveningKind, playEvening } from '../../../../tests/evening/playEvening.ts';

/** `EVENINGS=1000 npm run unit -- src/main/gifts/reports/evenings` plays as many after a change of what is saved or sent. */
const EVENINGS = Number(process.env.EVENINGS ?? 100);

test.each<[string, number, EveningKind]>([
  [
    'whatever happens on an evening, each gift that was heard is in the account once, under its game and stream',
    1,
    'any',
  ],
  ['the same when two launchers are in one room, and one after the other ends and comes back', 4, 'shared'],
  ['the same when the launcher is killed ten times, each time right after a streak', 4, 'deadly'],
])(
  '%s',
  async (_, part, kind) => {
    const wrong = [];
    for (let seed = 1; seed <= EVENINGS / part; seed++) wrong.push(await playEvening(seed, kind));
    expect(wrong.filter(Boolean)).toEqual([]);
  },
  600_000,
);
