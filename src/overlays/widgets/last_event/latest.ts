import type { GiftEvent } from '../../../shared/records/live.ts';
import { pickHighestTotals, coinsOf, combo } from '../../kit/kit.ts';

/** `grown`: the viewer on the card has added to their figure. `new`: another one takes the card. */
export type Change = 'grown' | 'new' | undefined;

/** The newest gifter, and how many of that gift they have sent since they took the card. */
export const latestGifter = () => {
  const gifts = combo();
  let holder: string | undefined;
  let held = 0;

  return {
    figure: () => held,
    tell: () => ({ holder, held }),
    goOn(told: { holder: string | undefined; held: number }): void {
      ({ holder, held } = told);
    },
    take(gift: GiftEvent): Change {
      const count = gifts.delta(gift);
      if (count <= 0) return undefined;
      // Without the streak: one after another of the same gift add up.
      const key = `${gift.sender}\n${gift.giftId}`;
      if (key === holder) {
        held += count;
        return 'grown';
      }
      holder = key;
      held = count;
      return 'new';
    },
  };
};

/** Whoever has sent the most diamonds. A tie leaves the crown where it is. */
export const topGifter = () => {
  const gifts = combo();
  let tally = new Map<string, number>();
  let leader: string | undefined;
  const figure = (): number => tally.get(leader ?? '') ?? 0;

  return {
    figure,
    leader: () => leader,
    tell: (isCopy: boolean) => ({ tally: isCopy ? pickHighestTotals(tally) : tally, leader }),
    goOn(told: { tally: Map<string, number>; leader: string | undefined }): void {
      ({ tally, leader } = told);
    },
    take(gift: GiftEvent): Change {
      const count = gifts.delta(gift);
      if (count <= 0) return undefined;
      const total = (tally.get(gift.sender) ?? 0) + (coinsOf(gift, count) || count);
      const best = figure();
      tally.set(gift.sender, total);
      if (gift.sender === leader) return 'grown';
      if (total <= best) return undefined;
      leader = gift.sender;
      return 'new';
    },
  };
};
