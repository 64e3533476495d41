/*
 * Tests gifts, likes and follows against the configured rules, and calls `play` for those that
 * match and aren't cooling down. Each handler first updates its counters, then lets `fireWhere` go
 * through the rules. Counters, streaks and cooldown times outlive `configure`, so a changed rule
 * continues from the running totals.
 */
import type { GiftEvent, LikeEvent } from '../../shared/records/live.ts';
import type { SoundConfig, SoundEngineRule } from '../../shared/records/sounds.ts';
import { countOf, isStreak, lineOf } from '../kit/stream/combo.ts';
import { coinsOf, giftIs } from '../kit/stream/gifts.ts';

export interface SoundRules {
  configure(config: Partial<SoundConfig> | null | undefined): void;
  gift(gift: GiftEvent | null | undefined): void;
  like(like: LikeEvent | null | undefined): void;
  follow(): void;
}

/**
 * A threshold that is missing, not a number or below 1 becomes 1, so dividing by it stays valid.
 */
const stepOf = (rule: SoundEngineRule): number => Math.max(1, Number(rule.trigger.threshold) || 1);

/** Matches live events against the streamer's sound alerts. Goals count from when the page loaded. */
export const soundRules = (play: (rule: SoundEngineRule) => void, now: () => number): SoundRules => {
  let rules: readonly SoundEngineRule[] = [];
  const lastFired = new Map<string, number>();
  const likesOf = new Map<string, number>();
  const streaks = new Map<string, number>();
  let likes = 0;
  let follows = 0;

  const fireWhere = (matches: (rule: SoundEngineRule) => boolean): void => {
    for (const rule of rules) {
      if (!matches(rule)) continue;
      const cooldown = rule.cooldownMs || 0;
      const at = now();
      // A rule that has not played yet passes because of `-Infinity`. A skipped rule keeps its old
      // time, so blocked events don't prolong the cooldown.
      if (cooldown > 0 && at - (lastFired.get(rule.id) ?? -Infinity) < cooldown) continue;
      lastFired.set(rule.id, at);
      play(rule);
    }
  };

  /** A streak's closing event counts whole: a coin rule then weighs the streak's full worth. */
  const newGifts = (gift: GiftEvent): number => {
    const count = countOf(gift);
    if (!isStreak(gift)) return count;
    const line = lineOf(gift);
    const before = streaks.get(line) ?? 0;
    if (gift.repeatEnd) streaks.delete(line);
    else streaks.set(line, count);
    // Counts of 1 and then 3 on the same line give 1 and 2 new gifts.
    return count > before ? count - before : count;
  };

  return {
    configure(config) {
      rules = Array.isArray(config?.rules) ? config.rules : [];
    },
    gift(gift) {
      if (!gift) return;
      // `newGifts` changes `streaks`, so it must run once per event, not once per rule.
      const coins = coinsOf(gift, newGifts(gift));
      fireWhere(({ trigger }) => {
        if (trigger.type === 'gift') return giftIs(gift, trigger.giftId ?? 0);
        return trigger.type === 'anygift' && coins >= (Number(trigger.minCoins) || 0);
      });
    },
    like(like) {
      if (!like) return;
      const n = Number(like.count) || 1;
      const sender = like.sender ?? '';
      likes += n;
      const own = (likesOf.get(sender) ?? 0) + n;
      likesOf.set(sender, own);
      fireWhere((rule) => {
        // With a step of 30, 75 likes that raise the total from 20 to 95 give 3 > 0: one play,
        // although three multiples were passed.
        const passed = (total: number) =>
          Math.floor(total / stepOf(rule)) > Math.floor((total - n) / stepOf(rule));
        if (rule.trigger.type === 'likes') return passed(likes);
        return rule.trigger.type === 'likesUser' && passed(own);
      });
    },
    follow() {
      follows++;
      fireWhere(
        (rule) =>
          rule.trigger.type === 'follow' ||
          (rule.trigger.type === 'followGoal' && follows % stepOf(rule) === 0),
      );
    },
  };
};
