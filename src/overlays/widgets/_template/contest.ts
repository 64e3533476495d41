import type { GiftEvent } from '../../../shared/records/live.ts';
import {
  type SavedRankedEntry,
  type SavedRounds,
  coinsOf,
  createRanking,
  createRounds,
} from '../../kit/kit.ts';

export interface ContestGift {
  /** The viewer's handle. */
  who: string;
  coins: number;
  gift: GiftEvent;
  /** The gift is a test from Studio. */
  test?: boolean;
}

/**
 * What the page that replaces this one needs to continue the round. That page may belong to a newer version,
 * so never rename the fields.
 */
export interface SavedContest {
  ranking: readonly SavedRankedEntry<string>[];
  rounds: SavedRounds<ContestGift>;
  latestGifts: ReadonlyMap<string, GiftEvent>;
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

  const getLeaders = () => ranking.top().map((leader) => ({ ...leader, gift: latestGifts.get(leader.who) }));

  return {
    /** Returns the best three, the best first, each with the viewer's latest gift. */
    leaders: getLeaders,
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
      const [leader] = getLeaders();
      if (!rounds.end() || !leader) return undefined;
      return { ...leader, round: rounds.finishedCount(), test: rounds.isTest() };
    },
    /** Removes the result, and returns the bids that waited. Pass each of them to `add`. */
    startNext(): readonly ContestGift[] {
      ranking.clear();
      latestGifts.clear();
      return rounds.prepareNextRound();
    },
    save: (): SavedContest => ({ ranking: ranking.save(), rounds: rounds.save(), latestGifts }),
    restore(saved: SavedContest) {
      ranking.restore(saved.ranking);
      rounds.restore(saved.rounds);
      for (const [who, gift] of saved.latestGifts) latestGifts.set(who, gift);
    },
  };
};
