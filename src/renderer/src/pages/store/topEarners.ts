import { asRecords } from '../../../../shared/fields.ts';
import { TOP_EARNER_FALLBACK } from '../../../../shared/games/gameLists.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { supabaseClient } from '../../data/account/supabaseClient.ts';

/** How much a game earns: 3 is the most. */
export type EarningTier = 1 | 2 | 3;

/** The tiers of the games in `TOP_EARNER_FALLBACK`, in the same order. */
const FALLBACK_TIERS: readonly EarningTier[] = [3, 3, 3, 2, 2, 1];
/**
 * If all games together have earned less than this in the week, their earnings are ignored: a few gifts would
 * decide the order.
 */
const MIN_TOTAL_COINS = 1000;
const MAX_EARNERS = 5;
const MIN_EARNERS = 3;

/** The coins that each game has earned this week, by the game's id. Empty until they have been loaded. */
type WeeklyEarnings = ReadonlyMap<string, number>;

const weeklyEarnings = createStore<WeeklyEarnings>(new Map(), () => {
  void loadWeeklyEarnings().catch(() => {});
  return () => {};
});

export const useWeeklyEarnings = () => useStore(weeklyEarnings);

export function readWeeklyEarnings(rows: unknown): WeeklyEarnings {
  const coinsByGameId = new Map<string, number>();
  for (const { game_id, total_coins } of asRecords(rows)) {
    if (typeof game_id === 'string' && game_id) coinsByGameId.set(game_id, Number(total_coins) || 0);
  }
  return coinsByGameId;
}

async function loadWeeklyEarnings() {
  const response = await supabaseClient?.rpc('game_weekly_earnings');
  if (response && !response.error) weeklyEarnings.set(readWeeklyEarnings(response.data));
}

/**
 * Returns the five games that earn the most, with their tiers. If fewer than five games have earned coins,
 * games of a fixed list fill the other places. If the week's total is too low, all games are from that list,
 * and `isBasedOnEarnings` is false. Returns no games if the store has fewer than three of them.
 */
export function getTopEarningGames(
  games: readonly StoreGame[],
  coinsByGameId: WeeklyEarnings,
): { topGames: { game: StoreGame; tier: EarningTier }[]; isBasedOnEarnings: boolean } {
  const gamesById = new Map(games.map((game) => [game.id, game]));
  const gamesWithCoins = [...coinsByGameId]
    .filter(([id, coins]) => coins > 0 && gamesById.has(id))
    .toSorted(([, a], [, b]) => b - a);
  const isBasedOnEarnings = gamesWithCoins.reduce((sum, [, coins]) => sum + coins, 0) >= MIN_TOTAL_COINS;
  const highestCoins = gamesWithCoins[0]?.[1] ?? 0;

  const tiersByGameId = new Map<string, EarningTier>();
  for (const [id, coins] of isBasedOnEarnings ? gamesWithCoins : []) {
    tiersByGameId.set(id, coins >= 0.3 * highestCoins ? 3 : coins >= 0.03 * highestCoins ? 2 : 1);
  }
  TOP_EARNER_FALLBACK.forEach((id, index) => {
    if (!tiersByGameId.has(id)) tiersByGameId.set(id, FALLBACK_TIERS[index] ?? 1);
  });
  const topGames = [...tiersByGameId].flatMap(([id, tier]) => {
    const game = gamesById.get(id);
    return game ? [{ game, tier }] : [];
  });
  return { topGames: topGames.length < MIN_EARNERS ? [] : topGames.slice(0, MAX_EARNERS), isBasedOnEarnings };
}
