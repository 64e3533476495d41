import type { GiftEvent, LikeEvent, ViewersEvent } from '../../../shared/records/live.ts';
import { coinsOf, combo } from '../../kit/kit.ts';

export const STATS = ['viewers', 'likes', 'gifts', 'diamonds'] as const;
export type Stat = (typeof STATS)[number];

/** A stat's new total, and by how much it has changed. */
export interface Change {
  stat: Stat;
  total: number;
  by: number;
}

/** The stats that a setting lists, in its order; the usual ones when it lists none. */
export const shownStats = (list: string): readonly Stat[] => {
  const listed = list.split(/[,，、]/).map((word) => word.trim().toLowerCase());
  const shown = [...new Set(listed)].flatMap((word) => STATS.find((stat) => stat === word) ?? []);
  return shown.length > 0 ? shown : ['viewers', 'likes', 'diamonds'];
};

/** What this page has seen of the broadcast. Only the viewers are the room's own figure. */
export const sessionTotals = () => {
  const totals: Record<Stat, number> = { viewers: 0, likes: 0, gifts: 0, diamonds: 0 };
  const gifts = combo();
  const change = (stat: Stat, by: number): Change => {
    totals[stat] += by;
    return { stat, total: totals[stat], by };
  };

  return {
    tell: () => totals,
    /** Answers what stands there now */
    goOn(told: Record<Stat, number>): readonly Change[] {
      return STATS.map((stat) => change(stat, told[stat] - totals[stat]));
    },
    viewers({ viewers, count }: ViewersEvent & { count?: unknown }): readonly Change[] {
      const now = [viewers, count].find((value) => Number.isFinite(value));
      return now === undefined ? [] : [change('viewers', Number(now) - totals.viewers)];
    },
    like: ({ count }: Partial<LikeEvent>): readonly Change[] => [
      change('likes', Math.max(1, Number(count) || 1)),
    ],
    gift(gift: GiftEvent): readonly Change[] {
      const fresh = gifts.delta(gift);
      return fresh > 0 ? [change('gifts', fresh), change('diamonds', coinsOf(gift, fresh))] : [];
    },
  };
};
