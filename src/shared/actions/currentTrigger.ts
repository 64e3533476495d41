import { type GiftTrigger, normaliseBindingValue } from '../bindingValues.ts';
import type { CustomAction, DynamicAction } from '../records/actions.ts';
import type { GiftBindings } from '../records/bindings.ts';
import { defaultGiftIdOf, defaultTriggerOf } from './builtInActions.ts';
import { dynamicDefaultBinding } from './playgroundActions.ts';
import type { CountedTrigger } from './triggerTypes.ts';

interface TriggerSources {
  bindings: GiftBindings;
  /** The action, if the streamer has created it. */
  customAction?: CustomAction;
  /** The action, if it belongs to the running Playground game. */
  playgroundAction?: DynamicAction;
}

/** Returns what fires an action: what the streamer has chosen, or else its default. Null if nothing does. */
export const getCurrentTrigger = (
  gameId: string,
  actionId: string,
  { bindings, customAction, playgroundAction }: TriggerSources,
): GiftTrigger | CountedTrigger | null =>
  normaliseBindingValue(
    (Object.hasOwn(bindings, actionId) ? bindings[actionId] : null) ??
      (playgroundAction && dynamicDefaultBinding(playgroundAction)) ??
      (customAction && (customAction.trigger ?? customAction.giftId)) ??
      defaultTriggerOf(gameId, actionId) ??
      defaultGiftIdOf(gameId, actionId),
  );
