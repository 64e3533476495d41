import {
  toBindingValue,
  resolveBinding,
  type ActionTrigger,
} from '../../../../../shared/actions/actionTrigger.ts';
import { customAnimations } from '../../../../../shared/actions/builtInActions.ts';
import { defaultAmountFor } from '../../../../../shared/actions/effects.ts';
import type { CustomAction } from '../../../../../shared/records/actions.ts';
import { type ActionPower, STRENGTH } from './actionOverrides.ts';

/** Null where an action has no amount to set. */
export const usualAmountOf = (gameId: string, { effect, anim }: Pick<CustomAction, 'effect' | 'anim'>) =>
  defaultAmountFor(
    effect,
    customAnimations.get(gameId)?.find(({ id }) => id === anim),
  );

/** Only what brings the run forward can grow with the distance to the goal. */
export const canScale = ({ effect }: Pick<CustomAction, 'effect'>) => effect === 'heal' || effect === 'up';

export const triggerOf = ({ trigger, giftId }: Pick<CustomAction, 'trigger' | 'giftId'>) =>
  resolveBinding(trigger, giftId);

/** A gift that likes or follows have taken the place of is there to go back to. */
export function withTrigger(next: ActionTrigger): Pick<CustomAction, 'trigger' | 'giftId'> {
  const value = next.type === 'gift' ? null : toBindingValue(next);
  return {
    trigger: typeof value === 'object' && value ? value : undefined,
    giftId: next.giftId || null,
  };
}

export const customPowerOf = ({ amount, dynamic, dynamicStrength }: CustomAction): ActionPower => ({
  amount,
  isDynamic: dynamic,
  strength: dynamicStrength ?? STRENGTH,
});

export const withPower = ({ amount, isDynamic, strength }: ActionPower) => ({
  amount,
  dynamic: isDynamic,
  dynamicStrength: strength,
});
