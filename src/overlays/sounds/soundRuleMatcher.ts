import type { GiftEvent, LikeEvent } from '../../shared/records/live.ts';
import type { SoundConfig, SoundEngineRule } from '../../shared/records/sounds.ts';
import { giftCountOf, isStreak, streakKeyOf } from '../kit/stream/combo.ts';
import { coinsOf, giftIs } from '../kit/stream/gifts.ts';

export interface SoundRuleMatcher {
  configure(config: Partial<SoundConfig> | null | undefined): void;
  handleGift(gift: GiftEvent | null | undefined): void;
  handleLike(like: LikeEvent | null | undefined): void;
  handleFollow(): void;
}

interface Streak {
  count: number;
  /** The rules for any gift that it has been worth. */
  matched: Set<string>;
}

const stepOf = (rule: SoundEngineRule): number => Math.max(1, Number(rule.trigger.threshold) || 1);

/** Matches live events against the streamer's sound alerts. Goals count from when the page loaded. */
export const createSoundRuleMatcher = (play: (rule: SoundEngineRule) => void, now: () => number): SoundRuleMatcher => {
  let rules: readonly SoundEngineRule[] = [];
  const lastFired = new Map<string, number>();
  const likesOf = new Map<string, number>();
  const streaks = new Map<string, Streak>();
  let likes = 0;
  let follows = 0;

  const fireWhere = (matches: (rule: SoundEngineRule) => boolean): void => {
    for (const rule of rules) {
      if (!matches(rule)) continue;
      const cooldown = rule.cooldownMs || 0;
      const at = now();
      if (cooldown > 0 && at - (lastFired.get(rule.id) ?? -Infinity) < cooldown) continue;
      lastFired.set(rule.id, at);
      play(rule);
    }
  };

  /** The streak that this event belongs to, and how many gifts are new with it. */
  const step = (gift: GiftEvent): { added: number; streak: Streak } => {
    const count = giftCountOf(gift);
    const before = isStreak(gift) ? streaks.get(streakKeyOf(gift)) : undefined;
    // Counts only rise within a streak: with any other the next one has begun.
    const isSame = before && (gift.repeatEnd || count > before.count);
    const { count: known, matched } = isSame ? before : { count: 0, matched: new Set<string>() };
    const streak = { count: Math.max(count, known), matched };
    if (isStreak(gift)) {
      if (gift.repeatEnd) streaks.delete(streakKeyOf(gift));
      else streaks.set(streakKeyOf(gift), streak);
    }
    return { added: streak.count - known, streak };
  };

  return {
    configure(config) {
      rules = Array.isArray(config?.rules) ? config.rules : [];
    },
    handleGift(gift) {
      if (!gift) return;
      const { added, streak } = step(gift);
      fireWhere(({ id, trigger }) => {
        if (trigger.type === 'gift') return added > 0 && giftIs(gift, trigger.giftId ?? 0);
        if (trigger.type !== 'anygift') return false;
        const isWorthIt = (count: number) =>
          count > 0 && coinsOf(gift, count) >= (Number(trigger.minCoins) || 0);
        // A streak's end repeats what is known, but only now can all of it be weighed.
        const isWorthItNow = gift.repeatEnd && !streak.matched.has(id) && isWorthIt(streak.count);
        if (!isWorthIt(added) && !isWorthItNow) return false;
        streak.matched.add(id);
        return true;
      });
    },
    handleLike(like) {
      if (!like) return;
      const n = Number(like.count) || 1;
      const sender = like.sender ?? '';
      likes += n;
      const own = (likesOf.get(sender) ?? 0) + n;
      likesOf.set(sender, own);
      fireWhere((rule) => {
        const passed = (total: number) =>
          Math.floor(total / stepOf(rule)) > Math.floor((total - n) / stepOf(rule));
        if (rule.trigger.type === 'likes') return passed(likes);
        return rule.trigger.type === 'likesUser' && passed(own);
      });
    },
    handleFollow() {
      follows++;
      fireWhere(
        (rule) =>
          rule.trigger.type === 'follow' ||
          (rule.trigger.type === 'followGoal' && follows % stepOf(rule) === 0),
      );
    },
  };
};
