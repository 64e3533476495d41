import type { GiftEvent } from '../../../shared/records/live.ts';
import { type SavedRankedEntry, coinsOf, filterByViewers, createRanking } from '../../kit/kit.ts';

/** A time in ms since 1970. */
type UnixMs = number;

/** The streamer's settings of the game. */
export interface ThroneRules {
  /** The price of the throne at the start, in coins. */
  start: number;
  /** The next price is what the king has paid, plus this percentage of it. */
  raise: number;
  /** How much the price falls each minute, as a percentage of the first price of this reign. */
  decay: number;
  /** The lowest price. */
  floor: number;
  /** A king wins when he has reigned for this many seconds; 0 if nobody can win. */
  reign: number;
}

export interface King {
  who: string;
  nick: string;
  avatar: string;
  /** The king was crowned by a test gift, so his reign fires no actions. */
  isTest: boolean;
  /** The gift that crowned the king. The king in Studio's preview has none. */
  gift?: GiftEvent;
}

/** What the next king must pay, in coins. */
type NextPrice = number;

export interface Takeover {
  type: 'takeover';
  king: King;
  price: NextPrice;
  happenedAt: UnixMs;
}

export interface CompletedReign {
  type: 'win';
  king: King;
  /** How long the king has reigned, in ms. */
  reignMs: number;
  price: NextPrice;
  happenedAt: UnixMs;
}

export type ThroneEvent = Takeover | CompletedReign;

type DurationMs = number;

export interface Reign {
  who: string;
  nick: string;
  ms: DurationMs;
}

/**
 * A gift that crowned nobody: a `tribute` comes from the king himself, a `challenge` from another viewer who
 * hasn't given enough yet.
 */
export interface TributeOrChallengeGift {
  type: 'tribute' | 'challenge';
  who: string;
  avatar: string;
  coins: number;
}

/** How much each challenger has given since the throne last changed hands. */
type ChallengerTotals = readonly SavedRankedEntry<string>[];
type PictureUrlsByViewer = Map<string, string>;
type ReignStart = UnixMs;
/** When the price started to fall. */
type PriceFallStart = UnixMs;
type LongestReign = Reign;

/** The state for the page that replaces this one. The launcher stores it, too: don't rename the fields. */
export interface SavedThrone {
  king: King | undefined;
  since: ReignStart;
  /** The price of the throne at the start of this reign. */
  firstPrice: number;
  fallsFrom: PriceFallStart;
  best: LongestReign | undefined;
  all: ChallengerTotals;
  /** The challengers' profile pictures. */
  faces: PictureUrlsByViewer;
  /** The settings at that time. */
  rules: ThroneRules;
}

const MINUTE_MS = 60_000;
const DEMO_KING: King = { who: 'comet.watcher', nick: 'comet.watcher', avatar: '', isTest: true };
/** In Studio's preview, the price falls by this percentage each minute. */
const DEMO_DECAY_PERCENT = 30;
/** When the preview's price has fallen to this share of the first price, it jumps back to the first price. */
const DEMO_MIN_PRICE_SHARE = 0.62;

/**
 * The rules of the game: who is king, what the throne costs, and who is closest to taking it.
 *
 * Example with a price of 100 coins: Mia gives 60 and then 50. She takes the throne, and has paid 110. With
 * `raise` at 10 %, the next king must give 121. With `decay` at 10 %, this price falls by 12.1 coins each
 * minute.
 *
 * All times are in ms since 1970.
 */
export const createThroneGame = (rules: ThroneRules, createdAt: UnixMs, isDemo = false) => {
  const {
    start: startPrice,
    raise: raisePercent,
    decay: normalDecayPercent,
    floor: minPrice,
    reign: secondsToWin,
  } = rules;
  const emptyThronePrice = Math.max(minPrice, startPrice);
  const challengers = createRanking({ topCount: 1 });
  /** The profile pictures of all viewers who have given since the last king. */
  let pictures: PictureUrlsByViewer = new Map();
  let king: King | undefined;
  let priceAtReignStart = startPrice;
  let priceFallsSince = createdAt;
  let reignStartedAt = createdAt;
  let longestEndedReign: Reign | undefined;
  let decayPercent = normalDecayPercent;

  if (isDemo) {
    king = DEMO_KING;
    priceAtReignStart = 160;
    reignStartedAt = createdAt - 134_000;
    longestEndedReign = { who: 'topdonor_fan', nick: '', ms: 302_000 };
    decayPercent = Math.max(decayPercent, DEMO_DECAY_PERCENT);
    challengers.add('sunny_xo', 80);
  }

  const priceAt = (now: number): number => {
    const priceDrop = (priceAtReignStart * (decayPercent / 100) * (now - priceFallsSince)) / MINUTE_MS;
    // Subtract a tiny amount: a rounding error could otherwise turn a price of 120 into 121.
    return Math.max(minPrice, Math.ceil(priceAtReignStart - priceDrop - 1e-9));
  };
  const getCurrentReign = (now: number): Reign | undefined =>
    king?.gift && { who: king.who, nick: king.nick, ms: now - reignStartedAt };
  const getLongestReign = (now: number): Reign | undefined => {
    const currentReign = getCurrentReign(now);
    return currentReign && (!longestEndedReign || currentReign.ms > longestEndedReign.ms)
      ? currentReign
      : longestEndedReign;
  };
  const startReign = (newKing: King | undefined, price: number, now: number, endedAt = now): void => {
    longestEndedReign = getLongestReign(endedAt);
    king = newKing;
    priceAtReignStart = price;
    priceFallsSince = now;
    reignStartedAt = now;
    decayPercent = normalDecayPercent;
    challengers.clear();
    pictures.clear();
  };

  return {
    save(isBackup?: boolean): SavedThrone {
      const challengerEntries = challengers.save(isBackup);
      return {
        rules,
        king,
        firstPrice: priceAtReignStart,
        fallsFrom: priceFallsSince,
        since: reignStartedAt,
        best: longestEndedReign,
        all: challengerEntries,
        faces: filterByViewers(pictures, challengerEntries),
      };
    },
    restore(saved: SavedThrone, now: number): void {
      ({ king, since: reignStartedAt, best: longestEndedReign, faces: pictures } = saved);
      challengers.restore(saved.all);
      // Restore the saved price, unless the throne is empty and the streamer has changed the price in the
      // settings: then the new price applies at once.
      if (king || saved.rules.start === startPrice)
        ({ firstPrice: priceAtReignStart, fallsFrom: priceFallsSince } = saved);
      // If the streamer has shortened the time that a king needs, this king may already have reigned longer.
      // He doesn't win for that, but his reign starts again.
      if (
        secondsToWin === 0 ||
        secondsToWin === saved.rules.reign ||
        now < reignStartedAt + 1000 * secondsToWin
      )
        return;
      longestEndedReign = getLongestReign(now);
      reignStartedAt = now;
    },
    king: () => king,
    getReignStart: () => reignStartedAt,
    getPriceAtReignStart: () => priceAtReignStart,
    priceAt,
    /** Returns how many coins the price falls each minute; 0 if it has reached the lowest price. */
    getPriceDrop: (now: number): number =>
      priceAt(now) > minPrice ? (priceAtReignStart * decayPercent) / 100 : 0,
    getLongestReign,
    best: () => longestEndedReign,
    getClosestChallenger() {
      const [closest] = challengers.top();
      return closest && { who: closest.who, coins: closest.score, avatar: pictures.get(closest.who) ?? '' };
    },
    getChallengerTotals: () =>
      Object.fromEntries([...pictures.keys()].map((who) => [who, challengers.scoreOf(who)])),

    /**
     * Handles a gift event that brings `count` new gifts. A viewer becomes king when his gifts since the last
     * king are worth the price. The price may also fall below what he has given. Even then, he needs another
     * gift to become king.
     */
    addGift(gift: GiftEvent, count: number, now: number): Takeover | TributeOrChallengeGift | undefined {
      const { sender, nickname, profilePicture } = gift;
      const who = sender || nickname;
      if (!who) return undefined;
      const coins = Math.max(count, coinsOf(gift, count));
      if (king?.who === who) return { type: 'tribute', who, avatar: profilePicture || king.avatar, coins };
      const avatar = (sender && profilePicture) || (pictures.get(who) ?? '');
      pictures.set(who, avatar);
      const paidCoins = challengers.add(who, coins);
      if (paidCoins < priceAt(now)) return { type: 'challenge', who, avatar, coins };
      const price = Math.max(minPrice, paidCoins + Math.max(1, Math.floor((paidCoins * raisePercent) / 100)));
      const newKing: King = { who, nick: nickname, avatar, isTest: gift.test === true, gift };
      startReign(newKing, price, now);
      return { type: 'takeover', king: newKing, price, happenedAt: now };
    },

    /** Ends the reign if the king has won by now. */
    endCompletedReign(now: number): CompletedReign | undefined {
      if (
        decayPercent > normalDecayPercent &&
        priceAt(now) <= Math.round(priceAtReignStart * DEMO_MIN_PRICE_SHARE)
      )
        priceFallsSince = now;
      const winner = king;
      const winMs = 1000 * secondsToWin;
      if (!winner?.gift || secondsToWin === 0 || now < reignStartedAt + winMs) return undefined;
      // Count the reign up to the moment of the win, however late this function runs. Otherwise, the longest
      // reign would differ between copies of the widget.
      startReign(undefined, emptyThronePrice, now, reignStartedAt + winMs);
      return { type: 'win', king: winner, reignMs: winMs, price: emptyThronePrice, happenedAt: now };
    },
  };
};

/** If more animations than this are waiting, the oldest is skipped. */
const MAX_WAITING_ANIMATIONS = 50;

/** Keeps takeovers and won reigns until their animations can be played. */
export const createThroneAnimationQueue = () => {
  const events: ThroneEvent[] = [];
  return {
    add(event: ThroneEvent): void {
      events.push(event);
      if (events.length > MAX_WAITING_ANIMATIONS) events.shift();
    },
    /**
     * Returns what to show next, and a factor for the length of its animation. The more animations are
     * waiting, the shorter each one is.
     */
    takeNext(): { event: ThroneEvent; durationFactor: number } | undefined {
      const event = events.shift();
      return event && { event, durationFactor: Math.max(0.45, 1 / (1 + 0.6 * events.length)) };
    },
    count: () => events.length,
  };
};
