import type { GiftEvent } from '../../../shared/records/live.ts';
import type { giftJar } from '../../../shared/widgets/giftJar.ts';
import type { SettingValues } from '../../../shared/widgets/widget.ts';
import { coinsOf, combo } from '../../kit/kit.ts';

type JarSettings = Pick<SettingValues<typeof giftJar.settings>, 'mode' | 'per' | 'max' | 'cap' | 'empty'>;

/** Returned for the token that fills the jar. */
export interface JarFullEvent {
  /** 1 when the jar is full for the first time. */
  timesFull: number;
  /** Whether the jar now spills its tokens. Otherwise it stays full. */
  isSpilling: boolean;
}

/**
 * Counts the tokens in the jar. A full jar spills: the tokens fall out, and it starts again at 0. With the
 * setting `empty` turned off, it stays full. In the mode `coins`, a token falls for every `diamondsPerToken`
 * diamonds. Otherwise, a token falls for each gift.
 */
export const createJarTokenCounter = ({
  mode,
  per: diamondsPerToken,
  max: maxTokensPerGift,
  cap: capacity,
  empty: spillsWhenFull,
}: JarSettings) => {
  const giftCounter = combo();
  /** Diamonds that haven't become a token yet. */
  let diamondsForNextToken = 0;
  let tokenCount = 0;
  /** How often the jar has been full. */
  let timesFull = 0;
  let isSpilling = false;

  return {
    save: () => ({ diamonds: diamondsForNextToken, count: isSpilling ? 0 : tokenCount, fills: timesFull }),
    /**
     * Restores the state of the page that this one replaced. If the jar is smaller now, the tokens that would
     * have filled it count as spilled.
     */
    restore(saved: { diamonds: number; count: number; fills: number }): void {
      ({ diamonds: diamondsForNextToken, fills: timesFull } = saved);
      tokenCount = spillsWhenFull ? saved.count % capacity : saved.count;
    },
    count: () => tokenCount,
    isSpilling: () => isSpilling,
    /** Adds a gift and returns how many tokens it drops. Gifts that come while the jar spills drop none. */
    addGift(gift: GiftEvent): number {
      if (isSpilling) {
        // Pass the end of a streak to the tracker even now. Otherwise the streak would stay in memory and in
        // the backup for the whole evening.
        if (gift.repeatEnd) giftCounter.delta(gift);
        return 0;
      }
      const newGiftCount = giftCounter.delta(gift);
      if (newGiftCount <= 0) return 0;
      if (mode === 'gift') return Math.min(newGiftCount, maxTokensPerGift);
      diamondsForNextToken += coinsOf(gift, newGiftCount);
      const tokens = Math.floor(diamondsForNextToken / diamondsPerToken);
      diamondsForNextToken -= tokens * diamondsPerToken;
      return Math.min(tokens, maxTokensPerGift);
    },
    /** Adds a token. Returns a result only if this token has filled the jar. */
    addToken(): JarFullEvent | undefined {
      tokenCount++;
      if (tokenCount !== capacity) return undefined;
      timesFull++;
      isSpilling = spillsWhenFull;
      return { timesFull, isSpilling: spillsWhenFull };
    },
    /** Call this when the tokens begin to fall out, because they no longer count. */
    resetCount() {
      tokenCount = 0;
    },
    /** Call this when the jar has spilled all tokens and takes new ones. */
    finishSpilling() {
      tokenCount = 0;
      isSpilling = false;
    },
  };
};
