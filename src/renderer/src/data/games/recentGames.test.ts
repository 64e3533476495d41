// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { addRecentGame, readRecentGames } from './recentGames.ts';

const KEY = 'zl-recent-games';

test.for([
  ['["pixie-climb", 7, "Kite Loop", "vault-grab"]', ['pixie-climb', 'vault-grab']],
  ['{"0": "pixie-climb"}', []],
  ['half a list [', []],
] as const)('the stored text %s contains %o', ([stored, games]) => {
  localStorage.setItem(KEY, stored);
  expect(readRecentGames()).toEqual(games);
});

test('a launched game moves to the front, and only eight games are kept', () => {
  localStorage.clear();
  for (const game of ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'b', 'i', 'No Game']) addRecentGame(game);
  expect(readRecentGames()).toEqual(['i', 'b', 'h', 'g', 'f', 'e', 'd', 'c']);
});
