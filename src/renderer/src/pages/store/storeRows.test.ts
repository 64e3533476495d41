// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { buildGameList } from '../../data/games/gameList.ts';
import { fillStoreRows } from './storeRows.ts';
import { readEarnings, topEarnersOf } from './topEarners.ts';

const NEW = ['cube-meld', 'kite-loop', 'halo-stairs'];
const today = new Date().toISOString().slice(0, 10);
const games = buildGameList({
  games: [...NEW.map((id) => ({ id, releasedAt: today })), { id: 'brick-fiesta' }, { id: 'pick-a-side' }],
});
const pick = (ids: string[]) => games.filter(({ id }) => ids.includes(id));

test('a game that three rows want is in the first two, and a row with too few games is gone', () => {
  const rows = fillStoreRows(games, pick(['kite-loop']), ['kite-loop', 'gone']);
  expect(rows.trending).toHaveLength(1);
  expect(rows.continue).toHaveLength(1);
  expect(rows.newReleases).toEqual([]);
  expect(fillStoreRows(games, [], []).newReleases.map(({ id }) => id)).toEqual(NEW);
});

test('without three new games the six newest are shown', () => {
  const older = games.filter(({ id }) => id !== 'cube-meld');
  expect(fillStoreRows(older, [], []).newReleases).toHaveLength(6);
});

const earnersOf = (coins: Record<string, number>) =>
  topEarnersOf(
    games,
    readEarnings(
      Object.entries(coins).map(([game_id, total_coins]) => ({ game_id, total_coins: `${total_coins}` })),
    ),
  );
const USUAL = ['ollies-stack 3', 'kite-loop 3', 'chalk-chaos 3', 'pixie-climb 2', 'cube-meld 2'];

test.for([
  ['nothing', {}, USUAL, false],
  ['too little to tell', { 'halo-stairs': 999 }, USUAL, false],
  ['enough', { 'halo-stairs': 1000 }, ['halo-stairs 3', ...USUAL.slice(0, 4)]],
  [
    'a lot',
    { 'halo-stairs': 299, 'cube-meld': 3000, 'kite-loop': 10_000, gone: 50_000 },
    ['kite-loop 3', 'cube-meld 3', 'halo-stairs 1', 'ollies-stack 3', 'chalk-chaos 3'],
  ],
  [
    'two thirds of it',
    { 'halo-stairs': 300, 'kite-loop': 10_000 },
    ['kite-loop 3', 'halo-stairs 2', 'ollies-stack 3', 'chalk-chaos 3', 'pixie-climb 2'],
  ],
] as const)('top earners after a week that brought %s', ([, coins, expected, isSorted = true]) => {
  const { earners, isEarned } = earnersOf(coins);
  expect(earners.map(({ game, tier }) => `${game.id} ${tier}`)).toEqual(expected);
  expect(isEarned).toBe(isSorted);
});
