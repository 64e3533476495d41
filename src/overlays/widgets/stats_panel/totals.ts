import type { GiftEvent, LikeEvent, ViewersEvent } from '../../../shared/records/live.ts';
import { coinsOf, combo } from '../../kit/kit.ts';

export const STATS = ['viewers', 'likes', 'gifts', 'diamonds'] as const;
export type Stat = (typeof STATS)[number];

/** A stat's new total, and by how much it has changed. */
export interface Change {
  stat: Stat;
  total: number;
  difference: number;
}

/** The stats that a setting lists, in its order; the usual ones when it lists none. */
export const readShownStats = (list: string): readonly Stat[] => {
  const listedWords = list.split(/[,，、]/).map((word) => word.trim().toLowerCase());
  const listedStats = [...new Set(listedWords)].flatMap((word) => STATS.find((stat) => stat === word) ?? []);
  return listedStats.length > 0 ? listedStats : ['viewers', 'likes', 'diamonds'];
};

/** What this page has seen of the broadcast. Only the viewers are the room's own figure. */
export const createSessionTotals = () => {
  const totals: Record<Stat, number> = { viewers: 0, likes: 0, gifts: 0, diamonds: 0 };
  const gifts = combo();
  const change = (stat: Stat, difference: number): Change => {
    totals[stat] += difference;
    return { stat, total: totals[stat], difference };
  };

  return {
    save: () => totals,
    /** Answers what stands there now */
    restore(saved: Record<Stat, number>): readonly Change[] {
      return STATS.map((stat) => change(stat, saved[stat] - totals[stat]));
    },
    viewers({ viewers, count }: ViewersEvent & { count?: unknown }): readonly Change[] {
      const viewerCount = [viewers, count].find((value) => Number.isFinite(value));
      return viewerCount === undefined ? [] : [change('viewers', Number(viewerCount) - totals.viewers)];
    },
    like: ({ count }: Partial<LikeEvent>): readonly Change[] => [
      change('likes', Math.max(1, Number(count) || 1)),
    ],
    gift(gift: GiftEvent): readonly Change[] {
      const newGifts = gifts.delta(gift);
      return newGifts > 0 ? [change('gifts', newGifts), change('diamonds', coinsOf(gift, newGifts))] : [];
    },
  };
};
