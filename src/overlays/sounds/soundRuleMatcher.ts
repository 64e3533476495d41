import {
  type CountedEvent,
  type EventsOfViewer,
  hasThreshold,
  triggerTypeOf,
} from '../../shared/actions/triggerTypes.ts';
import type { GiftEvent } from '../../shared/records/live.ts';
import type { SoundConfig, SoundEngineRule } from '../../shared/records/sounds.ts';
import { getGiftCount, isGiftInStreak, getStreakKey } from '../kit/stream/combo.ts';
import { coinsOf, giftIs } from '../kit/stream/gifts.ts';

/** Plays the sound alerts that the streamer has set up in Studio, such as a cheer every 100 likes. */
export interface SoundRuleMatcher {
  /** Sets the rules. Each one has a trigger, such as a certain gift. */
  configure(config: Partial<SoundConfig> | null | undefined): void;
  handleGift(gift: GiftEvent | null | undefined): void;
  countEvents(eventType: CountedEvent, events: EventsOfViewer | null | undefined): void;
}

/** The gifts that a viewer sends in one streak. */
interface Streak {
  count: number;
  /** The ids of the rules for any gift (`anygift`) that this streak has already triggered. */
  triggeredRules: Set<string>;
}

/** Returns how many events, such as likes, a rule needs each time. */
const getThreshold = ({ trigger: { type, threshold } }: SoundEngineRule): number =>
  hasThreshold(type) ? Math.max(1, Number(threshold) || 1) : 1;

/** `now` returns the time in ms. Events such as likes are counted from the start of the page. */
export const createSoundRuleMatcher = (
  play: (rule: SoundEngineRule) => void,
  now: () => number,
): SoundRuleMatcher => {
  let rules: readonly SoundEngineRule[] = [];
  /** When each rule has last played its sound. */
  const lastFired = new Map<string, number>();
  /** The number of events so far. The key is the event, such as "tiktok:like", or the event and a viewer. */
  const eventCounts = new Map<string, number>();
  const streaks = new Map<string, Streak>();

  const playMatching = (matches: (rule: SoundEngineRule) => boolean): void => {
    for (const rule of rules) {
      if (!matches(rule)) continue;
      const cooldownMs = rule.cooldownMs || 0;
      const time = now();
      if (cooldownMs > 0 && time - (lastFired.get(rule.id) ?? -Infinity) < cooldownMs) continue;
      lastFired.set(rule.id, time);
      play(rule);
    }
  };

  /** Returns the streak of this event, and how many new gifts the event stands for. */
  const addToStreak = (gift: GiftEvent): { newGifts: number; streak: Streak } => {
    const count = getGiftCount(gift);
    const openStreak = isGiftInStreak(gift) ? streaks.get(getStreakKey(gift)) : undefined;
    // The count never falls within a streak. If it doesn't rise, this is the viewer's next streak.
    const isSameStreak = openStreak && (gift.repeatEnd || count > openStreak.count);
    const { count: previousCount, triggeredRules } = isSameStreak
      ? openStreak
      : { count: 0, triggeredRules: new Set<string>() };
    const streak = { count: Math.max(count, previousCount), triggeredRules };
    if (isGiftInStreak(gift)) {
      if (gift.repeatEnd) streaks.delete(getStreakKey(gift));
      else streaks.set(getStreakKey(gift), streak);
    }
    return { newGifts: streak.count - previousCount, streak };
  };

  return {
    configure(config) {
      rules = Array.isArray(config?.rules) ? config.rules : [];
    },
    handleGift(gift) {
      if (!gift) return;
      const { newGifts, streak } = addToStreak(gift);
      playMatching(({ id, trigger }) => {
        if (trigger.type === 'gift') return newGifts > 0 && giftIs(gift, trigger.giftId ?? 0);
        if (trigger.type !== 'anygift') return false;
        const isWorthEnough = (count: number) =>
          count > 0 && coinsOf(gift, count) >= (Number(trigger.minCoins) || 0);
        // At the end of a streak, also compare its whole value: a single gift may have been worth too little.
        const isWholeStreakWorthEnough =
          gift.repeatEnd && !streak.triggeredRules.has(id) && isWorthEnough(streak.count);
        if (!isWorthEnough(newGifts) && !isWholeStreakWorthEnough) return false;
        streak.triggeredRules.add(id);
        return true;
      });
    },
    countEvents(eventType, events) {
      if (!events) return;
      const added = Number(events.count) || 1;
      const addToCount = (key: string) => {
        const total = (eventCounts.get(key) ?? 0) + added;
        eventCounts.set(key, total);
        return total;
      };
      const allViewersTotal = addToCount(eventType);
      const viewerTotal = addToCount(`${eventType} ${events.sender ?? ''}`);
      playMatching((rule) => {
        const { countedEvent, isPerViewer } = triggerTypeOf(rule.trigger.type);
        if (countedEvent !== eventType) return false;
        const total = isPerViewer ? viewerTotal : allViewersTotal;
        const threshold = getThreshold(rule);
        // Whether the new events have reached the next multiple of the threshold.
        return Math.floor(total / threshold) > Math.floor((total - added) / threshold);
      });
    },
  };
};
