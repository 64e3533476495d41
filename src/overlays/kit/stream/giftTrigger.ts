import type { GiftEvent } from '../../../shared/records/live.ts';
import { registerRestorableState } from '../page/restorableState.ts';
import { int, str } from '../page/query.ts';
import { combo, getGiftCount, isGiftInStreak, getTikTokStreakId } from './combo.ts';
import { on } from './events.ts';
import { coinsOf, eventKey, giftIs } from './gifts.ts';
import {
  removeActionAfterAnimation,
  getFullActionKey,
  getActionReplyFromLauncher,
  getActionsOfUnfinishedAnimations,
  registerActionAfterAnimation,
  restoreActionAfterAnimation,
} from './actionsAfterAnimations.ts';
import { type RandomGenerator, hash, seedFrom } from './random.ts';
import { whenComboEnds } from './whenComboEnds.ts';

/**
 * A trigger: a gift, or a finished combo, that starts the widget's animation, such as a spin of the wheel.
 */
export interface GiftTriggerHit {
  /** The viewer's handle. */
  who: string;
  /** The viewer's display name, or the handle if there is none. */
  nick: string;
  /** The URL of the viewer's profile picture, or "". */
  avatar: string;
  gift: GiftEvent;
  /** The value of one gift, in diamonds. */
  coins: number;
  /** The gift is a test from Studio. Play the whole animation, but don't run the action. */
  test: boolean;
  /**
   * Pass this key to `fireAction`. It is the same in every copy of the widget, so the action runs only once.
   */
  key: string;
  /** Use these random numbers to draw the result. They are the same in every copy of the widget. */
  rng: RandomGenerator;
  /** Where the random numbers start. */
  seed: number;
  /** The game has already run this trigger's action, for another copy of the widget. */
  hasActionRun: boolean;
  /** The trigger was already accepted before the page was reloaded, so don't drop it. */
  isRestored: boolean;
}

/** 0 for any gift. */
type GiftId = number;
/** If any gift can start the animation: how many diamonds the combo must be worth so far. */
type MinComboDiamonds = number;
/** `gift`: each gift of a combo starts an animation. Any other value: only the finished combo starts one. */
type GiftOrCombo = string;

export interface GiftTriggerRule {
  /** The gift that starts the animation. */
  gift: GiftId;
  min: MinComboDiamonds;
  /** What starts an animation. */
  per: GiftOrCombo;
}

/** Return false if no more animations can wait. The other triggers of the same event are then dropped. */
export type GiftTriggerListener = (hit: GiftTriggerHit) => unknown;

/**
 * Creates what the listener gets for a gift. `actionKey`, such as "7301#0", is the same in every copy of the
 * widget. The widget requests the action with `requestKey`. This is the same key, unless an earlier page has
 * already accepted the gift: then it is the full key from that page, such as "wheel:1x9k2a:7301#0".
 */
const createGiftTriggerHit = (gift: GiftEvent, actionKey: string, requestKey = actionKey): GiftTriggerHit => {
  // Use the id of the message as the seed, and not that of the streak. Otherwise viewers could calculate from
  // the first gift of a streak what the next ones will win, and stop in time.
  const seedText = gift.msgId ? eventKey(gift, actionKey.slice(actionKey.lastIndexOf('#') + 1)) : actionKey;
  return {
    who: gift.sender ?? '',
    nick: gift.nickname || gift.sender || '',
    avatar: gift.profilePicture ?? '',
    key: requestKey,
    seed: hash(seedText),
    rng: seedFrom(seedText),
    test: Boolean(gift.test),
    gift,
    coins: coinsOf(gift),
    hasActionRun: Boolean(getActionReplyFromLauncher(getFullActionKey(requestKey))?.ok),
    isRestored: requestKey !== actionKey,
  };
};

/**
 * Creates a listener for gift events, which calls `onTrigger` for each trigger. If `onTrigger` throws, the
 * event's other triggers are dropped.
 */
export const createGiftListener = (
  { gift: wantedGiftId, min: minComboCoins, per: triggersOncePer }: GiftTriggerRule,
  onTrigger: GiftTriggerListener,
) => {
  /** Returns false if no more animations can wait. */
  const triggerAnimation = (gift: GiftEvent, key: string): boolean => {
    // `isOnce`: whether the key is unique. Without the id of a message or a streak, it isn't: this viewer's
    // next gift has the same key.
    registerActionAfterAnimation(key, {
      gift,
      isOnce: Boolean(gift.msgId || (triggersOncePer === 'gift' && getTikTokStreakId(gift))),
    });
    const isAccepted = onTrigger(createGiftTriggerHit(gift, key)) !== false;
    if (!isAccepted) removeActionAfterAnimation(key);
    return isAccepted;
  };

  /**
   * `count` must be the combo so far, and not only the new gifts. Otherwise ten gifts of 100 diamonds, which
   * come one by one, would never reach a minimum of 500.
   */
  const isWorthEnough = (gift: GiftEvent, count: number): boolean =>
    wantedGiftId !== 0 || minComboCoins <= 0 || coinsOf(gift, count) >= minComboCoins;

  const triggerForEachGift = (gift: GiftEvent, newGiftCount: number): void => {
    const count = getGiftCount(gift);
    const streakId = isGiftInStreak(gift) && getTikTokStreakId(gift);
    const streak = { msgId: [gift.sender, gift.giftId, streakId].join(':') };
    // A single event may stand for a million gifts, so stop as soon as no more animations can wait.
    for (let giftIndex = 0; giftIndex < newGiftCount; giftIndex++) {
      // The key contains the gift's number in its streak. So a page that was opened late, or has missed
      // events, uses the same keys.
      // Start with the latest gift: if not all animations can wait, the earliest gifts are dropped. The
      // launcher may have forgotten that it has already run their actions, and would run them again.
      const giftNumber = streakId ? count - giftIndex : count;
      const key = streakId ? eventKey(streak, giftNumber) : eventKey(gift, giftIndex);
      if (!isWorthEnough(gift, giftNumber) || !triggerAnimation(gift, key)) return;
    }
  };

  const giftCounter = combo();
  const handleGift =
    triggersOncePer === 'gift'
      ? (gift: GiftEvent) => triggerForEachGift(gift, giftCounter.delta(gift))
      : whenComboEnds((gift, count) => isWorthEnough(gift, count) && triggerAnimation(gift, eventKey(gift)));

  return (gift: GiftEvent | null | undefined): void => {
    if (gift && (wantedGiftId === 0 || giftIs(gift, wantedGiftId))) handleGift(gift);
  };
};

/**
 * Calls back for each gift that starts the widget's animation. Which gifts these are is in the settings
 * `gift`, `min` and `per`, unless `rule` replaces them. Call this only once in a page.
 */
export function giftTrigger(onTrigger: GiftTriggerListener): void;
export function giftTrigger(rule: Partial<GiftTriggerRule>, onTrigger: GiftTriggerListener): void;
export function giftTrigger(
  ruleOrListener: Partial<GiftTriggerRule> | GiftTriggerListener,
  listener?: GiftTriggerListener,
): void {
  const [rule, onTrigger] =
    typeof ruleOrListener === 'function' ? [{}, ruleOrListener] : [ruleOrListener, listener];
  if (!onTrigger) return;
  // If another page replaces this one in the middle of an animation, that page plays the animation from the
  // start.
  registerRestorableState({
    endsSoon: () => true,
    save: getActionsOfUnfinishedAnimations,
    restore(actionsOfUnfinishedAnimations) {
      for (const [fullActionKey, action] of actionsOfUnfinishedAnimations) {
        restoreActionAfterAnimation(fullActionKey, action);
        // "wheel:1x9k2a:7301#0" becomes "7301#0".
        const actionKey = fullActionKey.split(':').slice(2).join(':');
        if (action.gift) onTrigger(createGiftTriggerHit(action.gift, actionKey, fullActionKey));
      }
    },
  });
  on(
    'gift',
    createGiftListener(
      {
        gift: rule.gift ?? int('gift', 0, 0, 99_999_999),
        min: rule.min ?? int('min', 0, 0, 100_000_000),
        per: rule.per ?? str('per', 'combo'),
      },
      onTrigger,
    ),
  );
}
