import type { GiftEvent } from '../../../shared/records/live.ts';
import { coinsOf, combo, handle } from '../../kit/kit.ts';
import { tierOf } from './species.ts';

/** What a gift adds to its viewer. */
export interface Gain {
  key: string;
  name: string;
  coins: number;
  /** Of all that the viewer has given since the page loaded */
  tier: number;
  test: boolean;
}

const MOST_VIEWERS = 6000;

/** Each viewer's coins. Who leaves the tank keeps them; test gifts are counted apart. */
export const ledger = (isInTank: (key: string) => boolean, most = MOST_VIEWERS) => {
  const gifts = combo();
  let totals = new Map<string, number>();
  const testTotals = new Map<string, number>();

  /** Forgets the smaller half, except who is in the tank. */
  const prune = (): void => {
    const ranked = [...totals].sort(([, one], [, other]) => one - other);
    for (const [key] of ranked.slice(0, Math.floor(ranked.length / 2)))
      if (!isInTank(key)) totals.delete(key);
  };

  const add = (key: string, coins: number, test = false): number => {
    const book = test ? testTotals : totals;
    if (!test && !totals.has(key) && totals.size >= most) prune();
    const total = (book.get(key) ?? 0) + coins;
    book.set(key, total);
    return tierOf(total);
  };

  return {
    add,
    tell: () => totals,
    goOn(told: Map<string, number>): void {
      totals = told;
    },
    take(gift: GiftEvent): Gain | undefined {
      const fresh = gifts.delta(gift);
      if (fresh <= 0) return undefined;
      const { sender, nickname, test = false } = gift;
      const coins = Math.max(fresh, coinsOf(gift, fresh));
      const key = `${test ? 'test:' : ''}${sender || nickname || 'viewer'}`;
      const name = handle((sender || nickname || '').trim()) || '@viewer';
      return { key, name, coins, tier: add(key, coins, test), test };
    },
  };
};
