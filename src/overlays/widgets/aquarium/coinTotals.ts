import type { GiftEvent } from '../../../shared/records/live.ts';
import { coinsOf, combo, handle } from '../../kit/kit.ts';
import { tierOf } from './species.ts';

/** What a gift event adds to its viewer. */
export interface CoinContribution {
  /** Identifies the viewer: the handle or, if there is none, the nickname. */
  key: string;
  name: string;
  coins: number;
  /**
   * The tier of the viewer's creature. It depends on all coins that the viewer has given since the page was
   * opened.
   */
  tier: number;
  test: boolean;
}

const MAX_VIEWERS = 6000;

/**
 * Counts each viewer's coins. A viewer whose creature leaves the tank keeps them. The coins of test gifts are
 * counted apart.
 */
export const createViewerCoinTotals = (
  hasCreatureInTank: (key: string) => boolean,
  maxViewers = MAX_VIEWERS,
) => {
  const giftCounter = combo();
  let totals = new Map<string, number>();
  const testTotals = new Map<string, number>();

  /** Forgets the smaller half of the totals, except those of viewers whose creature is in the tank. */
  const forgetSmallestTotals = (): void => {
    const ranked = [...totals].sort(([, a], [, b]) => a - b);
    for (const [key] of ranked.slice(0, Math.floor(ranked.length / 2)))
      if (!hasCreatureInTank(key)) totals.delete(key);
  };

  const addCoinsAndGetCreatureTier = (key: string, coins: number, test = false): number => {
    const totalsToChange = test ? testTotals : totals;
    if (!test && !totals.has(key) && totals.size >= maxViewers) forgetSmallestTotals();
    const total = (totalsToChange.get(key) ?? 0) + coins;
    totalsToChange.set(key, total);
    return tierOf(total);
  };

  return {
    addCoinsAndGetCreatureTier,
    save: () => totals,
    restore(savedTotals: Map<string, number>): void {
      totals = savedTotals;
    },
    addGift(gift: GiftEvent): CoinContribution | undefined {
      const newGiftCount = giftCounter.delta(gift);
      if (newGiftCount <= 0) return undefined;
      const { sender, nickname, test = false } = gift;
      const coins = Math.max(newGiftCount, coinsOf(gift, newGiftCount));
      const key = `${test ? 'test:' : ''}${sender || nickname || 'viewer'}`;
      const name = handle((sender || nickname || '').trim()) || '@viewer';
      return { key, name, coins, tier: addCoinsAndGetCreatureTier(key, coins, test), test };
    },
  };
};
