import type { GiftEvent } from '../../../shared/records/live.ts';
import {
  type SavedRankedEntry,
  type SavedRounds,
  coinsOf,
  createRanking,
  createRounds,
} from '../../kit/kit.ts';

export interface Bid {
  /** The viewer's handle. */
  who: string;
  name: string;
  avatar: string;
  coins: number;
  /** Undefined in a demo. */
  gift?: GiftEvent;
  test?: boolean;
}

/** A viewer, and the total of their bids in this auction. */
export type Contender = Omit<Bid, 'gift' | 'test'>;

/** The result of an auction. */
export interface AuctionResult {
  winner: Contender;
  /**
   * The gift of the auction's first bid. The action's key is made from it, and must be the same in all copies
   * of the widget. A copy that has lost its connection may not know the last bid.
   */
  firstBidGift: GiftEvent | undefined;
  /** How many auctions there have been since the page was opened, including this one. */
  auctionNumber: number;
  test: boolean;
}

type MinCoinsToOpen = number;
type OvertimeSeconds = number;

/** The streamer's settings. */
export interface AuctionRules {
  /** The auction opens when one viewer has bid this much. */
  min: MinCoinsToOpen;
  /**
   * The overtime. If the leader changes when less time than this remains, the countdown is set back to this
   * time. 0 switches this off.
   */
  snipe: OvertimeSeconds;
}

/** What the page that replaces this one needs to continue. `board` is the ranking. */
export interface SavedAuction {
  isOpen: boolean;
  gift: GiftEvent | undefined;
  round: SavedRounds<Bid>;
  board: readonly SavedRankedEntry<string>[];
  contenders: ReadonlyMap<string, Contender>;
}

/**
 * The effect of a bid:
 * - `counts`: it is added to the viewer's total
 * - `opens`: it also opens the auction
 * - `extendsTime`: it changes the leader in the last seconds, so the time is extended
 * - `keptForNextAuction`: it came after the end, and counts in the next auction
 */
export type BidEffect = 'counts' | 'opens' | 'extendsTime' | 'keptForNextAuction';

/** Turns new gifts into a bid. Gifts without a price count one coin each. */
export const createBid = (gift: GiftEvent, count: number): Bid => {
  const { sender, nickname, profilePicture, test } = gift;
  const who = sender || nickname || '?';
  const coins = coinsOf(gift, count) || count;
  return { who, name: nickname || who, avatar: profilePicture, coins, gift, ...(test && { test }) };
};

/**
 * Decides who leads the auction, and who wins. Of two equal totals, the one that was reached first leads: the
 * other viewer has to bid more.
 */
export const createAuction = ({ min: minBid, snipe: overtimeSeconds }: AuctionRules) => {
  const ranking = createRanking({ topCount: 3, tieWinner: 'reached this score first' });
  const rounds = createRounds<Bid>();
  const contenders = new Map<string, Contender>();
  let isOpen = false;
  let gift: GiftEvent | undefined;

  const getLeaders = (): Contender[] =>
    ranking.top().flatMap(({ who, score }) => {
      const contender = contenders.get(who);
      return contender ? [{ ...contender, coins: score }] : [];
    });

  return {
    /** The best three. */
    leaders: getLeaders,
    phase: (): 'idle' | 'live' | 'sold' => (rounds.phase() === 'over' ? 'sold' : isOpen ? 'live' : 'idle'),
    /** The number of this auction, or of the last one if none is open. */
    auctionNumber: () => rounds.finishedCount() + (isOpen ? 1 : 0),
    isTest: rounds.isTest,
    /** `remainingMs`: the time until the end of the auction. */
    bid(bid: Bid, remainingMs: number): BidEffect {
      if (!rounds.addOrKeepForNextRound(bid)) return 'keptForNextAuction';
      const previousLeader = ranking.top()[0]?.who;
      gift ??= bid.gift;
      contenders.set(bid.who, { ...bid, avatar: bid.avatar || (contenders.get(bid.who)?.avatar ?? '') });
      ranking.add(bid.who, bid.coins);
      const leader = ranking.top()[0];
      if (!isOpen) {
        isOpen = (leader?.score ?? 0) >= minBid;
        return isOpen ? 'opens' : 'counts';
      }
      return leader?.who !== previousLeader && remainingMs < 1000 * overtimeSeconds
        ? 'extendsTime'
        : 'counts';
    },
    /** Ends the auction. Returns undefined if none is open. */
    endAuction(): AuctionResult | undefined {
      const [winner] = getLeaders();
      if (!isOpen || !winner || !rounds.end()) return undefined;
      isOpen = false;
      return { winner, firstBidGift: gift, auctionNumber: rounds.finishedCount(), test: rounds.isTest() };
    },
    /**
     * Prepares the next auction, and returns the bids that came after the end of the last one. Pass each of
     * them to `bid`.
     */
    startNext(): readonly Bid[] {
      ranking.clear();
      contenders.clear();
      isOpen = false;
      gift = undefined;
      return rounds.prepareNextRound();
    },
    save: (): SavedAuction => ({ isOpen, gift, round: rounds.save(), board: ranking.save(), contenders }),
    restore(saved: SavedAuction) {
      ({ isOpen, gift } = saved);
      rounds.restore(saved.round);
      ranking.restore(saved.board);
      for (const [who, contender] of saved.contenders) contenders.set(who, contender);
    },
  };
};
