import type { GiftEvent, LikeEvent, ViewersEvent } from '../../../shared/records/live.ts';
import { coinsOf, combo } from '../../kit/kit.ts';

export const STATS = ['viewers', 'likes', 'gifts', 'diamonds'] as const;
export type Stat = (typeof STATS)[number];

/** A number's new total, and how much it has changed. */
export interface StatChange {
  stat: Stat;
  total: number;
  difference: number;
}

/**
 * Reads the setting that lists the numbers, such as "likes, gifts". If it names none, returns the default
 * ones.
 */
export const readShownStats = (list: string): readonly Stat[] => {
  const listedWords = list.split(/[,，、]/).map((word) => word.trim().toLowerCase());
  const listedStats = [...new Set(listedWords)].flatMap((word) => STATS.find((stat) => stat === word) ?? []);
  return listedStats.length > 0 ? listedStats : ['viewers', 'likes', 'diamonds'];
};

/** Counts what the page has received. Only the number of viewers comes from TikTok as a total. */
export const createSessionTotals = () => {
  const totals: Record<Stat, number> = { viewers: 0, likes: 0, gifts: 0, diamonds: 0 };
  const giftCounter = combo();
  const changeTotal = (stat: Stat, difference: number): StatChange => {
    totals[stat] += difference;
    return { stat, total: totals[stat], difference };
  };

  return {
    save: () => totals,
    /** Continues from saved totals. Returns all of them as changes, so that the page can show them. */
    restore(saved: Record<Stat, number>): readonly StatChange[] {
      return STATS.map((stat) => changeTotal(stat, saved[stat] - totals[stat]));
    },
    setViewerCount({ viewers, count }: ViewersEvent & { count?: unknown }): readonly StatChange[] {
      const viewerCount = [viewers, count].find((value) => Number.isFinite(value));
      return viewerCount === undefined ? [] : [changeTotal('viewers', Number(viewerCount) - totals.viewers)];
    },
    addLikes: ({ count }: Partial<LikeEvent>): readonly StatChange[] => [
      changeTotal('likes', Math.max(1, Number(count) || 1)),
    ],
    addGift(gift: GiftEvent): readonly StatChange[] {
      const newGifts = giftCounter.delta(gift);
      return newGifts > 0
        ? [changeTotal('gifts', newGifts), changeTotal('diamonds', coinsOf(gift, newGifts))]
        : [];
    },
  };
};
