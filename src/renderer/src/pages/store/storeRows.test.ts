// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { buildGameList } from '../../data/games/gameList.ts';
import { fillStoreRows } from './storeRows.ts';
import { readWeeklyEarnings, getTopEarningGames } from './topEarners.ts';

const NEW_GAMES = ['cube-meld', 'kite-loop', 'halo-stairs'];
const today = new Date().toISOString().slice(0, 10);
const games = buildGameList({
  games: [
    ...NEW_GAMES.map((id) => ({ id, releasedAt: today })),
    { id: 'brick-fiesta' },
    { id: 'pick-a-side' },
  ],
});
const findGames = (ids: string[]) => games.filter(({ id }) => ids.includes(id));

test('a game appears in at most two rows, and a row with too few games stays empty', () => {
  const rows = fillStoreRows(games, findGames(['kite-loop']), ['kite-loop', 'gone']);
  expect(rows.continue).toHaveLength(1);
  expect(rows.newReleases).toEqual([]);
  expect(fillStoreRows(games, [], []).newReleases.map(({ id }) => id)).toEqual(NEW_GAMES);
});

test('if there are fewer than three new games, the six newest ones are shown', () => {
  const otherGames = games.filter(({ id }) => id !== 'cube-meld');
  expect(fillStoreRows(otherGames, [], []).newReleases).toHaveLength(6);
});

const getTopGamesFor = (coins: Record<string, number>) =>
  getTopEarningGames(
    games,
    readWeeklyEarnings(
      Object.entries(coins).map(([game_id, total_coins]) => ({ game_id, total_coins: `${total_coins}` })),
    ),
  );
const FALLBACK = ['ollies-stack 3', 'kite-loop 3', 'chalk-chaos 3', 'pixie-climb 2', 'cube-meld 2'];

test.for([
  ['no earnings', {}, FALLBACK, false],
  ['less than 1,000 coins', { 'halo-stairs': 999 }, FALLBACK, false],
  ['1,000 coins for one game', { 'halo-stairs': 1000 }, ['halo-stairs 3', ...FALLBACK.slice(0, 4)]],
  [
    'a game below 3% of the best one',
    { 'halo-stairs': 299, 'cube-meld': 3000, 'kite-loop': 10_000, gone: 50_000 },
    ['kite-loop 3', 'cube-meld 3', 'halo-stairs 1', 'ollies-stack 3', 'chalk-chaos 3'],
  ],
  [
    'a game with 3% of the best one',
    { 'halo-stairs': 300, 'kite-loop': 10_000 },
    ['kite-loop 3', 'halo-stairs 2', 'ollies-stack 3', 'chalk-chaos 3', 'pixie-climb 2'],
  ],
] as const)('top earners after a week with %s', ([, coins, expected, expectedIsEarned = true]) => {
  const { topGames, isBasedOnEarnings } = getTopGamesFor(coins);
  expect(topGames.map(({ game, tier }) => `${game.id} ${tier}`)).toEqual(expected);
  expect(isBasedOnEarnings).toBe(expectedIsEarned);
});
