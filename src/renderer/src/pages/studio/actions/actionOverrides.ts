import type { ActionAnimEntry } from '../../../../../shared/actions/builtInActions.ts';
import type { ActionOverride } from '../../../../../shared/records/actions.ts';

/**
 * The default strength of a dynamic action, and the highest one. A dynamic action has no fixed amount: it
 * does more, the further the game is from its goal.
 */
export const DEFAULT_DYNAMIC_STRENGTH = 10;
export const MAX_DYNAMIC_STRENGTH = 50;

/** How much an action does. `dynamicStrength` counts if `isDynamic` is set, otherwise `amount`. */
export interface ActionPower {
  amount: number;
  isDynamic: boolean;
  dynamicStrength: number;
}

export const getBuiltInActionPower = (
  actionAnimation?: ActionAnimEntry,
  currentOverride?: ActionOverride,
): ActionPower => ({
  amount: currentOverride?.amount ?? actionAnimation?.baseAmount ?? 1,
  isDynamic: currentOverride?.dynamic ?? false,
  dynamicStrength: currentOverride?.dynamicStrength ?? DEFAULT_DYNAMIC_STRENGTH,
});

/**
 * Applies a change to the amount or strength that the streamer has set for a built-in action. Returns
 * undefined if only defaults remain. When the amount is reset, the strength is reset, too, unless the action
 * is dynamic.
 */
export function updateActionOverride(
  actionAnimation: ActionAnimEntry,
  currentOverride: ActionOverride | undefined,
  powerChange: Partial<ActionPower>,
): ActionOverride | undefined {
  const { amount, isDynamic, dynamicStrength } = {
    ...getBuiltInActionPower(actionAnimation, currentOverride),
    ...powerChange,
  };
  const hasDefaultAmount = !isDynamic && amount === (actionAnimation.baseAmount ?? 1);
  if (hasDefaultAmount && (dynamicStrength === DEFAULT_DYNAMIC_STRENGTH || 'amount' in powerChange))
    return undefined;
  if (!actionAnimation.dynamicOptional) return { amount };
  return { amount, dynamic: isDynamic, dynamicStrength };
}
