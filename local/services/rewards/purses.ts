import type { Store } from '../store.ts';
import type { Streams } from '../streams/streams.ts';
import { rankAfter, RANKS, type Rank } from './ranks.ts';

/** Tokens, an item or both. */
export interface Reward {
  tokens?: number;
  item?: string;
}

/** What an account has earned, bought and put on. */
export interface Purse {
  tokens: number;
  /** Item → how many. */
  owned: Record<string, number>;
  /** Slot → the item worn there. */
  worn: Record<string, string | null>;
  /** Newest first. */
  history: { delta: number; reason: string }[];
  /** Earned, and not told to the launcher yet. */
  untold: Reward[];
  /** What is paid once only, such as a day. */
  paid: string[];
  /** Given for practice; otherwise the rank follows from the live days. */
  rank?: Rank['id'];
}

const WELCOME_TOKENS = 50;
const HISTORY_KEPT = 50;

export type Purses = ReturnType<typeof createPurses>;

/** One an account. Everything that pays tokens or hands out items does it here. */
export function createPurses(store: Store, streams: Streams) {
  const purses = store.map<Purse>('purses');

  function note(purse: Purse, delta: number, reason: string) {
    purse.tokens += delta;
    if (delta !== 0) purse.history.unshift({ delta, reason });
    purse.history.length = Math.min(purse.history.length, HISTORY_KEPT);
    store.save();
  }

  function of(accountId: string): Purse {
    let purse = purses.get(accountId);
    if (!purse) {
      purse = { tokens: 0, owned: {}, worn: {}, history: [], untold: [], paid: [] };
      purses.set(accountId, purse);
      pay(accountId, 'welcome', { tokens: WELCOME_TOKENS });
    }
    return purse;
  }

  /** The reason is a code that launchers know. What has a key, such as a day, is paid once, however often it is tried. */
  function pay(accountId: string, reason: string, reward: Reward, key?: string): void {
    const purse = of(accountId);
    if (key !== undefined) {
      if (purse.paid.includes(key)) return;
      purse.paid.push(key);
    }
    purse.untold.push(reward);
    give(accountId, reason, reward);
  }

  /** For whoever tells of it themself, as a gift box does. */
  function give(accountId: string, reason: string, { tokens = 0, item }: Reward): void {
    const purse = of(accountId);
    if (item !== undefined) purse.owned[item] = (purse.owned[item] ?? 0) + 1;
    note(purse, tokens, reason);
  }

  return {
    of,
    pay,
    give,
    rankOf: (accountId: string): Rank =>
      RANKS.find(({ id }) => id === of(accountId).rank) ?? rankAfter(streams.liveDays(accountId).length),
    setRank(accountId: string, rank: Rank['id']): void {
      of(accountId).rank = rank;
      store.save();
    },
    /** Answers whether there was enough. */
    buy(accountId: string, item: string, price: number): boolean {
      const purse = of(accountId);
      if (purse.tokens < price) return false;
      purse.owned[item] = (purse.owned[item] ?? 0) + 1;
      note(purse, -price, 'buy');
      return true;
    },
    wear(accountId: string, slot: string, item: string | null): void {
      of(accountId).worn[slot] = item;
      store.save();
    },
    /** Each reward is told once. */
    takeUntold(accountId: string): Reward[] {
      const { untold } = of(accountId);
      if (untold.length > 0) store.save();
      return untold.splice(0);
    },
  };
}
