import type { GameActionsRecord } from '../../../src/shared/records/actions.ts';
import type { GameBindings } from '../../../src/shared/records/bindings.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import type { GameAction } from './gameConfig.ts';

/** TikTok's type of the gifts that can be sent in a streak. */
const STREAK_GIFT_TYPE = 1;

/**
 * Returns the game's actions with the gifts and amounts that the streamer has chosen, and after them the
 * streamer's own actions.
 */
export function applyBindings(
  actions: readonly GameAction[],
  bindings: GameBindings,
  { customs, overrides }: GameActionsRecord,
): GameAction[] {
  return [
    ...actions.map((action) => {
      const boundGiftId = bindings[action.id];
      const amount = overrides[action.id]?.amount;
      return {
        ...action,
        ...(boundGiftId !== undefined && { gift: boundGiftId, trigger: undefined, isBoundByStreamer: true }),
        ...(amount !== undefined && { amount }),
      } as GameAction;
    }),
    ...customs.map(({ id, label, effect, amount, giftId, trigger }) => ({
      id,
      label,
      effect,
      amount,
      isBoundByStreamer: true,
      ...(giftId !== null && !trigger && { gift: giftId }),
      ...(trigger && { trigger }),
    })),
  ];
}

/**
 * Creates a function that returns how many gifts an event adds. The events of a streak carry the
 * count so far: for 1, 2, 5 and a closing 5, it returns 1, 1, 3 and 0.
 */
export function createAddedGiftCounter(): (gift: GiftEvent) => number {
  const countByStreak = new Map<string, number>();
  return (gift) => {
    if (gift.giftType !== STREAK_GIFT_TYPE) return gift.count;
    const key = `${gift.groupId}|${gift.sender}|${gift.rawGiftId ?? gift.giftId}`;
    const addedGiftCount = Math.max(0, gift.count - (countByStreak.get(key) ?? 0));
    countByStreak.delete(key);
    // Remember the count of closed streaks, too: events may arrive in the wrong order, and must not count
    // twice.
    countByStreak.set(key, gift.groupId === '' && gift.repeatEnd ? 0 : gift.count);
    if (countByStreak.size > 500) countByStreak.delete(countByStreak.keys().next().value ?? '');
    return addedGiftCount;
  };
}

/**
 * Returns the action that this gift fires. TikTok may send one gift under several ids, so all of them are
 * compared. If two actions have the same gift, the streamer's own choice goes before a default.
 */
export const findActionForGift = (
  actions: readonly GameAction[],
  gift: GiftEvent,
): GameAction | undefined => {
  const ids = [gift.giftId, ...(gift.giftFamily ?? [])];
  const matchingActions = actions.filter((action) => action.gift !== undefined && ids.includes(action.gift));
  return matchingActions.find(({ isBoundByStreamer }) => isBoundByStreamer) ?? matchingActions[0];
};
