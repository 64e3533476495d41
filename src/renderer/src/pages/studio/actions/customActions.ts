import {
  toBindingValue,
  resolveBinding,
  type ActionTrigger,
} from '../../../../../shared/actions/actionTrigger.ts';
import { customAnimations } from '../../../../../shared/actions/builtInActions.ts';
import { defaultAmountFor } from '../../../../../shared/actions/effects.ts';
import type { CustomAction } from '../../../../../shared/records/actions.ts';
import { type ActionPower, DEFAULT_DYNAMIC_STRENGTH } from './actionOverrides.ts';

/** The default amount of an action. Null if the action has no amount. */
export const getDefaultAmount = (gameId: string, { effect, anim }: Pick<CustomAction, 'effect' | 'anim'>) =>
  defaultAmountFor(
    effect,
    customAnimations.get(gameId)?.find(({ id }) => id === anim),
  );

/**
 * Whether the streamer can make an action dynamic: it then does more, the further the game is from its goal.
 */
export const canHaveDynamicStrength = ({ effect }: Pick<CustomAction, 'effect'>) =>
  effect === 'heal' || effect === 'up';

export const getCustomActionTrigger = ({ trigger, giftId }: Pick<CustomAction, 'trigger' | 'giftId'>) =>
  resolveBinding(trigger, giftId);

/**
 * Converts a trigger to the fields in which an action stores it. The gift is also stored while likes or
 * followers fire the action, so that the streamer can return to it.
 */
export function toStoredTrigger(newTrigger: ActionTrigger): Pick<CustomAction, 'trigger' | 'giftId'> {
  const bindingValue = newTrigger.type === 'gift' ? null : toBindingValue(newTrigger);
  return {
    trigger: typeof bindingValue === 'object' && bindingValue ? bindingValue : undefined,
    giftId: newTrigger.giftId || null,
  };
}

export const getCustomActionPower = ({ amount, dynamic, dynamicStrength }: CustomAction): ActionPower => ({
  amount,
  isDynamic: dynamic,
  dynamicStrength: dynamicStrength ?? DEFAULT_DYNAMIC_STRENGTH,
});

/** Converts an amount and strength to the fields in which an action stores them. */
export const toStoredPower = ({ amount, isDynamic, dynamicStrength }: ActionPower) => ({
  amount,
  dynamic: isDynamic,
  dynamicStrength,
});
