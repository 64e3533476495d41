import type { DynamicAction } from '../records/actions.ts';
import type { BindingValue } from '../records/bindings.ts';
import { createCountedTrigger } from './triggerTypes.ts';

/** The Rose. It fires an action if the game's rule doesn't name a gift. */
const ROSE_GIFT_ID = 5655;

const PLAYGROUND_ACTION_ID = /^pg\.([a-z0-9-]{1,40})\.[A-Za-z0-9_-]{1,40}$/;

/**
 * Returns the id of the Playground game to which the action belongs: "my-game" for "pg.my-game.rule-1".
 * Undefined for other action ids.
 */
export const getPlaygroundGameId = (actionId: string): string | undefined =>
  PLAYGROUND_ACTION_ID.exec(actionId)?.[1];
export const isDynamicActionId = (actionId: string): boolean => PLAYGROUND_ACTION_ID.test(actionId);

/** Whether the game reports its actions itself when it runs. They are not in `builtInActions`. */
export const isDynamicActionsGame = (gameId: string | null): boolean => gameId === 'playground';

export const dynamicDefaultGiftId = ({ trigger }: Pick<DynamicAction, 'trigger'>): number =>
  (trigger.type === 'gift' && trigger.giftId) || ROSE_GIFT_ID;

/** Returns what fires the action before the streamer has chosen something else. */
export function dynamicDefaultBinding(playgroundAction: Pick<DynamicAction, 'trigger'>): BindingValue {
  const { type, count = 1 } = playgroundAction.trigger;
  if (type === 'gift') return dynamicDefaultGiftId(playgroundAction);
  return createCountedTrigger(type, Math.max(1, count));
}
