import { fieldsOf } from '../../../../shared/fields.ts';
import { TOP_EARNER_FALLBACK } from '../../../../shared/games/gameLists.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { supabaseClient } from '../../data/account/supabaseClient.ts';

/** How much a game earns, from 1 to 3. */
export type Tier = 1 | 2 | 3;

const FALLBACK_TIERS: readonly Tier[] = [3, 3, 3, 2, 2, 1];
/** Less than this in the whole week says nothing. */
const ENOUGH_COINS = 1000;
const SHOWN = 5;
const FEWEST = 3;

/** This week's coins by game; null until they are known. */
export type WeeklyEarnings = ReadonlyMap<string, number> | null;

const earnings = createStore<WeeklyEarnings>(null, () => {
  void loadEarnings().catch(() => {});
  return () => {};
});

export const useWeeklyEarnings = () => useStore(earnings);

export function readEarnings(rows: unknown): WeeklyEarnings {
  if (!Array.isArray(rows)) return null;
  const coins = new Map<string, number>();
  for (const row of rows) {
    const { game_id, total_coins } = fieldsOf(row);
    if (typeof game_id === 'string' && game_id) coins.set(game_id, Number(total_coins) || 0);
  }
  return coins;
}

async function loadEarnings() {
  const answer = await supabaseClient?.rpc('game_weekly_earnings');
  const read = answer && !answer.error ? readEarnings(answer.data) : null;
  if (read) earnings.set(read);
}

/**
 * The games that earn most, with their tiers; none while fewer than three of them are in the store. A week that tells
 * too little leaves them in an order that nobody has earned.
 */
export function topEarnersOf(
  games: readonly StoreGame[],
  coins: WeeklyEarnings,
): { earners: { game: StoreGame; tier: Tier }[]; isEarned: boolean } {
  const byId = new Map(games.map((game) => [game.id, game]));
  const earners = [...(coins ?? [])]
    .filter(([id, amount]) => amount > 0 && byId.has(id))
    .toSorted(([, one], [, other]) => other - one);
  const isEarned = earners.reduce((sum, [, amount]) => sum + amount, 0) >= ENOUGH_COINS;
  const top = earners[0]?.[1] ?? 0;

  const tiers = new Map<string, Tier>();
  for (const [id, amount] of isEarned ? earners : []) {
    tiers.set(id, amount >= 0.3 * top ? 3 : amount >= 0.03 * top ? 2 : 1);
  }
  TOP_EARNER_FALLBACK.forEach((id, place) => {
    if (!tiers.has(id)) tiers.set(id, FALLBACK_TIERS[place] ?? 1);
  });
  const found = [...tiers].flatMap(([id, tier]) => {
    const game = byId.get(id);
    return game ? [{ game, tier }] : [];
  });
  return { earners: found.length < FEWEST ? [] : found.slice(0, SHOWN), isEarned };
}
