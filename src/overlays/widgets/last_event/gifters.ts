import type { GiftEvent } from '../../../shared/records/live.ts';
import { pickHighestTotals, coinsOf, combo } from '../../kit/kit.ts';

/** `grown`: the viewer on the card has given more. `new`: the card must show another viewer or gift. */
export type CardChange = 'grown' | 'new' | undefined;

/** Tracks the latest gifter, and how many of the same gift this viewer has sent in a row. */
export const createLatestGifterTracker = () => {
  const giftCounter = combo();
  /** The viewer and the gift on the card. */
  let giftKey: string | undefined;
  /** How many of this gift the viewer has sent in a row. */
  let giftCount = 0;

  return {
    getNumberOnCard: () => giftCount,
    save: () => ({ holder: giftKey, held: giftCount }),
    restore(saved: { holder: string | undefined; held: number }): void {
      ({ holder: giftKey, held: giftCount } = saved);
    },
    addGift(gift: GiftEvent): CardChange {
      const count = giftCounter.delta(gift);
      if (count <= 0) return undefined;
      // Don't use the streak's id: several streaks of the same gift are added up.
      const key = `${gift.sender}\n${gift.giftId}`;
      if (key === giftKey) {
        giftCount += count;
        return 'grown';
      }
      giftKey = key;
      giftCount = count;
      return 'new';
    },
  };
};

/** Tracks who has sent the most diamonds. With equal totals, the earlier viewer stays the top gifter. */
export const createTopGifterTracker = () => {
  const giftCounter = combo();
  /** What each viewer has given, in diamonds. */
  let diamondsByViewer = new Map<string, number>();
  let leader: string | undefined;
  const getNumberOnCard = (): number => diamondsByViewer.get(leader ?? '') ?? 0;

  return {
    getNumberOnCard,
    getLeader: () => leader,
    save: (isBackup: boolean) => ({
      tally: isBackup ? pickHighestTotals(diamondsByViewer) : diamondsByViewer,
      leader,
    }),
    restore(saved: { tally: Map<string, number>; leader: string | undefined }): void {
      ({ tally: diamondsByViewer, leader } = saved);
    },
    addGift(gift: GiftEvent): CardChange {
      const count = giftCounter.delta(gift);
      if (count <= 0) return undefined;
      const total = (diamondsByViewer.get(gift.sender) ?? 0) + (coinsOf(gift, count) || count);
      const highestTotal = getNumberOnCard();
      diamondsByViewer.set(gift.sender, total);
      if (gift.sender === leader) return 'grown';
      if (total <= highestTotal) return undefined;
      leader = gift.sender;
      return 'new';
    },
  };
};
