import type { GiftEvent } from '../../../shared/records/live.ts';
import { type SavedRankedEntry, type SavedRounds, coinsOf, createRanking, createRounds } from '../../kit/kit.ts';

export interface Bid {
  who: string;
  name: string;
  avatar: string;
  coins: number;
  /** None for a demo */
  gift?: GiftEvent;
  test?: boolean;
}

/** A viewer with all that he has bid in this auction. */
export type Contender = Omit<Bid, 'gift' | 'test'>;

export interface Sale {
  winner: Contender;
  /** Its first bid: whoever was there knows it, also one who has missed the last */
  gift: GiftEvent | undefined;
  /** The how manieth since the page loaded */
  number: number;
  test: boolean;
}

export interface SaleRules {
  /** The auction opens when somebody's bids are worth this much */
  min: number;
  /** s before the end, in which a new leader brings so many back; 0 for none */
  snipe: number;
}

/** All that the page which takes this one's place needs */
export interface ToldSale {
  isOpen: boolean;
  gift: GiftEvent | undefined;
  round: SavedRounds<Bid>;
  board: readonly SavedRankedEntry<string>[];
  contenders: ReadonlyMap<string, Contender>;
}

/** What a bid does: it counts, opens the auction, takes the lead at the last moment, or waits for the next auction. */
export type BidResult = 'counts' | 'opens' | 'snipes' | 'waits';

/** A gift without a price still counts. */
export const bidOf = (gift: GiftEvent, count: number): Bid => {
  const { sender, nickname, profilePicture, test } = gift;
  const who = sender || nickname || '?';
  const coins = coinsOf(gift, count) || count;
  return { who, name: nickname || who, avatar: profilePicture, coins, gift, ...(test && { test }) };
};

/** Who has bid most when the hammer falls? Of equals, whoever got there first: the others must bid more. */
export const auctionSale = ({ min, snipe }: SaleRules) => {
  const board = createRanking({ places: 3, ties: 'first there' });
  const round = createRounds<Bid>();
  const contenders = new Map<string, Contender>();
  let isOpen = false;
  let gift: GiftEvent | undefined;

  const top = (): Contender[] =>
    board.top().flatMap(({ who, score }) => {
      const contender = contenders.get(who);
      return contender ? [{ ...contender, coins: score }] : [];
    });

  return {
    /** The best three */
    top,
    phase: (): 'idle' | 'live' | 'sold' => (round.phase() === 'over' ? 'sold' : isOpen ? 'live' : 'idle'),
    /** This one, or the last while none has opened */
    number: () => round.count() + (isOpen ? 1 : 0),
    isTest: round.isTest,
    /** `leftMs`: until the hammer falls */
    bid(bid: Bid, leftMs: number): BidResult {
      if (!round.accept(bid)) return 'waits';
      const before = board.top()[0]?.who;
      gift ??= bid.gift;
      contenders.set(bid.who, { ...bid, avatar: bid.avatar || (contenders.get(bid.who)?.avatar ?? '') });
      board.add(bid.who, bid.coins);
      const leader = board.top()[0];
      if (!isOpen) {
        isOpen = (leader?.score ?? 0) >= min;
        return isOpen ? 'opens' : 'counts';
      }
      return leader?.who !== before && leftMs < 1000 * snipe ? 'snipes' : 'counts';
    },
    sell(): Sale | undefined {
      const [winner] = top();
      if (!isOpen || !winner || !round.end()) return undefined;
      isOpen = false;
      return { winner, gift, number: round.count(), test: round.isTest() };
    },
    /** Begins anew, and answers the bids that have waited for it */
    clear(): readonly Bid[] {
      board.clear();
      contenders.clear();
      isOpen = false;
      gift = undefined;
      return round.reset();
    },
    tell: (): ToldSale => ({ isOpen, gift, round: round.save(), board: board.save(), contenders }),
    goOn(told: ToldSale) {
      ({ isOpen, gift } = told);
      round.restore(told.round);
      board.restore(told.board);
      for (const [who, contender] of told.contenders) contenders.set(who, contender);
    },
  };
};
