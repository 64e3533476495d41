import { type GiftBinding, normaliseBindingValue } from '../bindingValue.ts';
import type { CustomAction, DynamicAction } from '../records/actions.ts';
import type { CountBinding, FollowBinding, GiftBindings } from '../records/bindings.ts';
import { defaultGiftIdOf, defaultTriggerOf } from './builtInActions.ts';
import { dynamicDefaultBinding } from './playgroundActions.ts';

interface ActionFacts {
  bindings: GiftBindings;
  /** The action itself, where the streamer has made it. */
  custom?: CustomAction;
  /** The action itself, where the running game has declared it. */
  declared?: DynamicAction;
}

/** What fires an action now: as the streamer has bound it, or as it comes. Null for nothing. */
export const currentTrigger = (
  gameId: string,
  actionId: string,
  { bindings, custom, declared }: ActionFacts,
): GiftBinding | CountBinding | FollowBinding | null =>
  normaliseBindingValue(
    (Object.hasOwn(bindings, actionId) ? bindings[actionId] : null) ??
      (declared && dynamicDefaultBinding(declared)) ??
      (custom && (custom.trigger ?? custom.giftId)) ??
      defaultTriggerOf(gameId, actionId) ??
      defaultGiftIdOf(gameId, actionId),
  );
