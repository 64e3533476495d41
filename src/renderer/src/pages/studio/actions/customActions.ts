import {
  toBindingValue,
  resolveBinding,
  type ActionTrigger,
} from '../../../../../shared/actions/actionTrigger.ts';
import { customAnimations } from '../../../../../shared/actions/builtInActions.ts';
import { defaultAmountFor } from '../../../../../shared/actions/effects.ts';
import type { CustomAction } from '../../../../../shared/records/actions.ts';
import { type AmountSettings, DEFAULT_GROWTH_FACTOR } from './actionOverrides.ts';

/** The default amount of an action. Null if the action has no amount. */
export const getDefaultAmount = (gameId: string, { effect, anim }: Pick<CustomAction, 'effect' | 'anim'>) =>
  defaultAmountFor(
    effect,
    customAnimations.get(gameId)?.find(({ id }) => id === anim),
  );

/** Whether the streamer can let the action do more, the further the game is from its goal. */
export const canAmountGrowWithGoalDistance = ({ effect }: Pick<CustomAction, 'effect'>) =>
  effect === 'heal' || effect === 'up';

export const readStoredTrigger = ({ trigger, giftId }: Pick<CustomAction, 'trigger' | 'giftId'>) =>
  resolveBinding(trigger, giftId);

/**
 * Converts a trigger to the fields in which an action stores it. The gift is also stored while likes or
 * followers fire the action, so that the streamer can return to it.
 */
export function toStoredTrigger(trigger: ActionTrigger): Pick<CustomAction, 'trigger' | 'giftId'> {
  const likeOrFollowTrigger = trigger.type === 'gift' ? null : toBindingValue(trigger);
  return {
    trigger: typeof likeOrFollowTrigger === 'object' && likeOrFollowTrigger ? likeOrFollowTrigger : undefined,
    giftId: trigger.giftId || null,
  };
}

export const readAmountSettings = ({ amount, dynamic, dynamicStrength }: CustomAction): AmountSettings => ({
  fixedAmount: amount,
  growsWithGoalDistance: dynamic,
  growthFactor: dynamicStrength ?? DEFAULT_GROWTH_FACTOR,
});

/** Converts the settings to the fields in which an action stores them. */
export const toStoredAmountSettings = ({
  fixedAmount: amount,
  growsWithGoalDistance,
  growthFactor: dynamicStrength,
}: AmountSettings) => ({
  amount,
  dynamic: growsWithGoalDistance,
  dynamicStrength,
});
