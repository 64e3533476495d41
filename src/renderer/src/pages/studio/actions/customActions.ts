import {
  toBindingValue,
  resolveBinding,
  type ActionTrigger,
} from '../../../../../shared/actions/actionTrigger.ts';
import { customAnimations } from '../../../../../shared/actions/builtInActions.ts';
import { defaultAmountFor } from '../../../../../shared/actions/effects.ts';
import type { CustomAction } from '../../../../../shared/records/actions.ts';
import { type EffectAmountSettings, DEFAULT_GAME_AMOUNT_FACTOR } from './actionOverrides.ts';

/** The default amount of an action. Null if the action has no amount. */
export const getDefaultEffectAmount = (
  gameId: string,
  { effect, anim }: Pick<CustomAction, 'effect' | 'anim'>,
) =>
  defaultAmountFor(
    effect,
    customAnimations.get(gameId)?.find(({ id }) => id === anim),
  );

/** Whether the streamer can let the game calculate the amount, as described at `EffectAmountSettings`. */
export const canGameChooseEffectAmount = ({ effect }: Pick<CustomAction, 'effect'>) =>
  effect === 'heal' || effect === 'up';

export const readStoredTrigger = ({ trigger, giftId }: Pick<CustomAction, 'trigger' | 'giftId'>) =>
  resolveBinding(trigger, giftId);

/**
 * Converts a trigger to the fields in which an action stores it. The gift is also stored while another trigger
 * fires the action, so that the streamer can return to it.
 */
export function toStoredTriggerFields(trigger: ActionTrigger): Pick<CustomAction, 'trigger' | 'giftId'> {
  const binding = toBindingValue(trigger);
  return {
    trigger: typeof binding === 'object' && binding ? binding : undefined,
    giftId: trigger.giftId || null,
  };
}

export const getEffectAmountOfCustomAction = ({
  amount,
  dynamic,
  dynamicStrength,
}: CustomAction): EffectAmountSettings => ({
  fixedAmount: amount,
  isAmountChosenByGame: dynamic,
  gameAmountFactor: dynamicStrength ?? DEFAULT_GAME_AMOUNT_FACTOR,
});

/** Converts the settings to the fields in which an action stores them. */
export const toStoredAmountSettings = ({
  fixedAmount: amount,
  isAmountChosenByGame,
  gameAmountFactor: dynamicStrength,
}: EffectAmountSettings) => ({
  amount,
  dynamic: isAmountChosenByGame,
  dynamicStrength,
});
