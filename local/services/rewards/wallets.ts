import type { JsonFileStore } from '../store.ts';
import type { StreamHistory } from '../streams/streamHistory.ts';
import { getRankForLiveDays, RANKS, type Rank } from './ranks.ts';

/** Tokens, an item, or both. */
export interface Reward {
  tokens?: number;
  item?: ItemId;
}

type ItemId = string;
type WornItem = ItemId | null;
type UnannouncedReward = Reward;
/** The key of a reward that is paid only once, such as "day 2026-03-02". */
type PaidRewardKey = string;

/** The tokens and items of an account. */
export interface Wallet {
  tokens: number;
  /** How many of each item the account owns. */
  owned: Record<ItemId, number>;
  /** The item that is worn in each slot. */
  worn: Record<string, WornItem>;
  /** Payments and purchases, the newest first. */
  history: { delta: number; reason: string }[];
  /** Rewards that the launcher hasn't shown yet. */
  untold: UnannouncedReward[];
  paid: PaidRewardKey[];
  /** Set by `setRank`. Otherwise the rank depends on the number of live days. */
  rank?: Rank['id'];
}

const WELCOME_TOKENS = 50;
const MAX_HISTORY = 50;
/** The name of the wallets in the file of saved data. */
const WALLETS_STORE_NAME = 'purses';

export type Wallets = ReturnType<typeof createWallets>;

/** The wallets of all accounts. All tokens and items are paid here. */
export function createWallets(store: JsonFileStore, streams: StreamHistory) {
  const wallets = store.getMap<Wallet>(WALLETS_STORE_NAME);

  function changeBalance(wallet: Wallet, delta: number, reason: string) {
    wallet.tokens += delta;
    if (delta !== 0) wallet.history.unshift({ delta, reason });
    wallet.history.length = Math.min(wallet.history.length, MAX_HISTORY);
    store.save();
  }

  function getWallet(accountId: string): Wallet {
    let wallet = wallets.get(accountId);
    if (!wallet) {
      wallet = { tokens: 0, owned: {}, worn: {}, history: [], untold: [], paid: [] };
      wallets.set(accountId, wallet);
      payRewardOnce(accountId, 'welcome', { tokens: WELCOME_TOKENS });
    }
    return wallet;
  }

  /**
   * Pays a reward that the launcher will announce. `reason` is a code that the launcher translates. A reward
   * with a `key` is paid only once.
   */
  function payRewardOnce(accountId: string, reason: string, reward: Reward, key?: string): void {
    const wallet = getWallet(accountId);
    if (key !== undefined) {
      if (wallet.paid.includes(key)) return;
      wallet.paid.push(key);
    }
    wallet.untold.push(reward);
    payRewardSilently(accountId, reason, reward);
  }

  /** Pays a reward that isn't announced, because the launcher already shows it, as for gift boxes. */
  function payRewardSilently(accountId: string, reason: string, { tokens = 0, item }: Reward): void {
    const wallet = getWallet(accountId);
    if (item !== undefined) wallet.owned[item] = (wallet.owned[item] ?? 0) + 1;
    changeBalance(wallet, tokens, reason);
  }

  return {
    getWallet,
    payRewardOnce,
    payRewardSilently,
    getRank: (accountId: string): Rank =>
      RANKS.find(({ id }) => id === getWallet(accountId).rank) ??
      getRankForLiveDays(streams.listLiveDays(accountId).length),
    setRank(accountId: string, rank: Rank['id']): void {
      getWallet(accountId).rank = rank;
      store.save();
    },
    /** Buys an item. Returns false if there aren't enough tokens. */
    buy(accountId: string, item: string, price: number): boolean {
      const wallet = getWallet(accountId);
      if (wallet.tokens < price) return false;
      wallet.owned[item] = (wallet.owned[item] ?? 0) + 1;
      changeBalance(wallet, -price, 'buy');
      return true;
    },
    wear(accountId: string, slot: string, item: string | null): void {
      getWallet(accountId).worn[slot] = item;
      store.save();
    },
    /** Returns the rewards that the launcher hasn't shown yet, and marks them as shown. */
    takeUnannouncedRewards(accountId: string): Reward[] {
      const { untold: unannouncedRewards } = getWallet(accountId);
      if (unannouncedRewards.length > 0) store.save();
      return unannouncedRewards.splice(0);
    },
  };
}
