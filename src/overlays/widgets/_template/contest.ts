import type { GiftEvent } from '../../../shared/records/live.ts';
import { coinsOf, ranking, rounds } from '../../kit/kit.ts';

export interface Bid {
  who: string;
  coins: number;
  gift: GiftEvent;
  test?: boolean;
}

/** A gift without a price still counts. */
export const bidOf = (gift: GiftEvent, count: number): Bid => ({
  who: gift.sender,
  coins: Math.max(count, coinsOf(gift, count)),
  gift,
  test: gift.test,
});

/** Whoever gives most before the time is up wins. No clock and no document here: its test drives it through a table. */
export const contest = () => {
  const board = ranking({ places: 3, ties: 'first there' });
  const round = rounds<Bid>();
  /** The latest of each, which names the outcome for the launcher */
  const latest = new Map<string, GiftEvent>();

  return {
    top: board.top,
    isOpen: () => round.phase() === 'live',
    /** False when it waits for the next round */
    bid(bid: Bid): boolean {
      if (!round.take(bid)) return false;
      board.add(bid.who, bid.coins);
      latest.set(bid.who, bid.gift);
      return true;
    },
    /** The winner, once a round */
    decide() {
      const [first] = board.top();
      if (!round.decide() || !first) return undefined;
      return { ...first, gift: latest.get(first.who), round: round.count(), test: round.isTest() };
    },
    /** Begins anew, and answers the bids to begin with */
    next(): readonly Bid[] {
      board.clear();
      latest.clear();
      return round.clear();
    },
  };
};
