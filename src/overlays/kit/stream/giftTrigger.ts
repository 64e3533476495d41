import type { GiftEvent } from '../../../shared/records/live.ts';
import { int, str } from '../page/address.ts';
import { keepTotals } from '../page/handover.ts';
import { type Chance, hash, seedFrom } from './chance.ts';
import { combo, countOf, groupOf, isStreak } from './combo.ts';
import { finishedCombos } from './finishedCombos.ts';
import { coinsOf, eventKey, giftIs } from './gifts.ts';
import { on } from './hub.ts';
import { answerTo, expectFire, forgetFire, fullKey, openPrizes, takePrize } from './outcomes.ts';

export interface GiftTriggerHit {
  /** The viewer's handle */
  who: string;
  /** The viewer's display name, else the handle */
  nick: string;
  avatar: string;
  /** Names the trigger alike on every surface; pass it on to `fireAction` */
  key: string;
  seed: number;
  /** Seeded with the gift's message: every copy of the widget draws the same */
  rng: Chance;
  /** Studio's test gift: it plays the whole show and fires nothing */
  test: boolean;
  gift: GiftEvent;
  /** The value of one gift */
  coins: number;
  /** The game had run it for another copy before this page heard of it */
  hasRun: boolean;
  /** The page before this one had found room for it */
  isKept: boolean;
}

export interface GiftTriggerRule {
  /** The gift that triggers; 0 for any */
  gift: number;
  /** With any gift: the least diamonds that the combo so far must be worth */
  min: number;
  /** `gift` triggers once a gift, anything else once a finished combo */
  per: string;
}

/** Answering false ends the triggers of this event: there is no room for more. */
export type TriggerListener = (hit: GiftTriggerHit) => unknown;

/** `event` names the outcome alike on every surface, `key` the one that fires. */
const hitOf = (gift: GiftEvent, event: string, key = event): GiftTriggerHit => {
  // Not from the streak's name: its first gift would tell when to stop. The message comes with the gift itself.
  const drawn = gift.msgId ? eventKey(gift, event.slice(event.lastIndexOf('#') + 1)) : event;
  return {
    who: gift.sender ?? '',
    nick: gift.nickname || gift.sender || '',
    avatar: gift.profilePicture ?? '',
    key,
    seed: hash(drawn),
    rng: seedFrom(drawn),
    test: Boolean(gift.test),
    gift,
    coins: coinsOf(gift),
    hasRun: Boolean(answerTo(fullKey(key))?.ok),
    isKept: key !== event,
  };
};

/** Turns gift events into triggers. The calls of one event aren't guarded apart: the first that throws ends them. */
export const giftTriggers = (rule: GiftTriggerRule, onTrigger: TriggerListener) => {
  /** Answers false when there is no room for more. */
  const trigger = (gift: GiftEvent, key: string): boolean => {
    // Without a name of its own, that viewer's next gift has the same key.
    expectFire(key, { gift, isOnce: Boolean(gift.msgId || (rule.per === 'gift' && groupOf(gift))) });
    const hasRoom = onTrigger(hitOf(gift, key)) !== false;
    if (!hasRoom) forgetFire(key);
    return hasRoom;
  };

  /** `count` is the combo so far. It is weighed, not this event's share: else ten gifts of 100 never reach 500. */
  const isWorthIt = (gift: GiftEvent, count: number): boolean =>
    rule.gift !== 0 || rule.min <= 0 || coinsOf(gift, count) >= rule.min;

  const triggerEach = (gift: GiftEvent, times: number): void => {
    const count = countOf(gift);
    const group = isStreak(gift) && groupOf(gift);
    const streak = { msgId: [gift.sender, gift.giftId, group].join(':') };
    // One gift may count a million: whoever has no room ends it.
    for (let slot = 0; slot < times; slot++) {
      // By its number in the streak: a page that has missed a part, or opens late, catches up under the same names. The
      // latest comes first, because the launcher soon forgets the oldest, and they would play again.
      const number = group ? count - slot : count;
      const key = group ? eventKey(streak, number) : eventKey(gift, slot);
      if (!isWorthIt(gift, number) || !trigger(gift, key)) return;
    }
  };

  const gifts = combo();
  const hear =
    rule.per === 'gift'
      ? (gift: GiftEvent) => triggerEach(gift, gifts.delta(gift))
      : finishedCombos((gift, count) => isWorthIt(gift, count) && trigger(gift, eventKey(gift)));

  return (gift: GiftEvent | null | undefined): void => {
    if (gift && (rule.gift === 0 || giftIs(gift, rule.gift))) hear(gift);
  };
};

/** Calls back for each trigger of the page's `gift`, `min` and `per` settings. A page calls this once. */
export function giftTrigger(onTrigger: TriggerListener): void;
export function giftTrigger(rule: Partial<GiftTriggerRule>, onTrigger: TriggerListener): void;
export function giftTrigger(
  first: Partial<GiftTriggerRule> | TriggerListener,
  second?: TriggerListener,
): void {
  const [rule, onTrigger] = typeof first === 'function' ? [{}, first] : [first, second];
  if (!onTrigger) return;
  // The show of a prize that is still open begins again on the next page.
  keepTotals({
    hasEnd: () => true,
    tell: openPrizes,
    goOn(prizes) {
      for (const [key, prize] of prizes) {
        takePrize(key, prize);
        if (prize.gift) onTrigger(hitOf(prize.gift, key.split(':').slice(2).join(':'), key));
      }
    },
  });
  on(
    'gift',
    giftTriggers(
      {
        gift: rule.gift ?? int('gift', 0, 0, 99_999_999),
        min: rule.min ?? int('min', 0, 0, 100_000_000),
        per: rule.per ?? str('per', 'combo'),
      },
      onTrigger,
    ),
  );
}
