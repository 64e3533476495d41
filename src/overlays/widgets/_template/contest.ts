import type { GiftEvent } from '../../../shared/records/live.ts';
import { coinsOf, createRanking, createRounds } from '../../kit/kit.ts';

export interface ContestGift {
  /** The viewer's handle. */
  who: string;
  coins: number;
  gift: GiftEvent;
  /** The gift is a test from Studio. */
  test?: boolean;
}

/** Turns new gifts into a bid. Gifts without a price count one coin each. */
export const createContestGift = (gift: GiftEvent, count: number): ContestGift => ({
  who: gift.sender,
  coins: Math.max(count, coinsOf(gift, count)),
  gift,
  test: gift.test,
});

/**
 * The rules of the game: the viewer who gives the most coins in a round wins. They need neither a clock nor a
 * document, so the test can run them directly.
 */
export const createContest = () => {
  const ranking = createRanking({ topCount: 3, tieWinner: 'reached this score first' });
  const rounds = createRounds<ContestGift>();
  /** Each viewer's latest gift. The action's key is made from the winner's latest gift. */
  const latestGifts = new Map<string, GiftEvent>();

  return {
    leaders: ranking.top,
    isOpen: () => rounds.phase() === 'live',
    /** Returns false if the round is over, so the bid waits for the next one. */
    add(contestGift: ContestGift): boolean {
      if (!rounds.addOrKeepForNextRound(contestGift)) return false;
      ranking.add(contestGift.who, contestGift.coins);
      latestGifts.set(contestGift.who, contestGift.gift);
      return true;
    },
    /** Ends the round and returns its winner. Undefined if no round was open. */
    end() {
      const [leader] = ranking.top();
      if (!rounds.end() || !leader) return undefined;
      return {
        ...leader,
        gift: latestGifts.get(leader.who),
        round: rounds.finishedCount(),
        test: rounds.isTest(),
      };
    },
    /** Removes the result, and returns the bids that waited. Pass each of them to `add`. */
    startNext(): readonly ContestGift[] {
      ranking.clear();
      latestGifts.clear();
      return rounds.prepareNextRound();
    },
  };
};
