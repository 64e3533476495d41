import type { GameActionsRecord } from '../../../src/shared/records/actions.ts';
import type { GameBindings } from '../../../src/shared/records/bindings.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import type { GameAction } from './gameFacts.ts';

/** The game's own actions with the streamer's gifts and amounts, and the streamer's own actions behind them. */
export function boundActions(
  actions: readonly GameAction[],
  bindings: GameBindings,
  { customs, overrides }: GameActionsRecord,
): GameAction[] {
  return [
    ...actions.map((action) => {
      const bound = bindings[action.id];
      const amount = overrides[action.id]?.amount;
      return {
        ...action,
        ...(bound !== undefined && { gift: bound, trigger: undefined, isChosen: true }),
        ...(amount !== undefined && { amount }),
      } as GameAction;
    }),
    ...customs.map(({ id, label, effect, amount, giftId, trigger }) => ({
      id,
      label,
      effect,
      amount,
      isChosen: true,
      ...(giftId !== null && !trigger && { gift: giftId }),
      ...(trigger && { trigger }),
    })),
  ];
}

/**
 * How many gifts each message really adds: a streak repeats its growing count, and its last copy adds nothing.
 */
export function createGiftCounter(): (gift: GiftEvent) => number {
  const streaks = new Map<string, number>();
  return (gift) => {
    if (gift.giftType !== 1) return gift.count;
    const key = `${gift.groupId}|${gift.sender}|${gift.rawGiftId ?? gift.giftId}`;
    const added = Math.max(0, gift.count - (streaks.get(key) ?? 0));
    streaks.delete(key);
    // A closed streak stays known for a while: its copies may arrive out of order.
    streaks.set(key, gift.groupId === '' && gift.repeatEnd ? 0 : gift.count);
    if (streaks.size > 500) streaks.delete(streaks.keys().next().value ?? '');
    return added;
  };
}

/**
 * TikTok sends one gift under several ids. Where two actions have the same gift, the streamer's choice goes before what
 * the game came with.
 */
export const actionOf = (actions: readonly GameAction[], gift: GiftEvent): GameAction | undefined => {
  const ids = [gift.giftId, ...(gift.giftFamily ?? [])];
  const matching = actions.filter((action) => action.gift !== undefined && ids.includes(action.gift));
  return matching.find(({ isChosen }) => isChosen) ?? matching[0];
};
