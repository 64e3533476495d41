import type { DynamicAction } from '../records/actions.ts';
import type { BindingValue } from '../records/bindings.ts';

/** A rose: what fires an action whose file names no gift. */
const USUAL_GIFT = 5655;

const ACTION_ID = /^pg\.([a-z0-9-]{1,40})\.[A-Za-z0-9_-]{1,40}$/;

/** The game file that an action belongs to; undefined for any other id. */
export const playgroundDocOf = (actionId: string): string | undefined => ACTION_ID.exec(actionId)?.[1];
export const isDynamicActionId = (actionId: string): boolean => ACTION_ID.test(actionId);

/** Whose actions the running game declares: no table knows them. */
export const isDynamicActionsGame = (gameId: string | null): boolean => gameId === 'playground';

export const dynamicDefaultGiftId = ({ trigger }: Pick<DynamicAction, 'trigger'>): number =>
  (trigger.type === 'gift' && trigger.giftId) || USUAL_GIFT;

/** What fires the action until the streamer binds something else. */
export function dynamicDefaultBinding(action: Pick<DynamicAction, 'trigger'>): BindingValue {
  const { type, count = 1 } = action.trigger;
  if (type === 'gift') return dynamicDefaultGiftId(action);
  return type === 'follow' ? { type } : { type, threshold: Math.max(1, count) };
}
