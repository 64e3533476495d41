import type { ActionAnimEntry } from '../../../../../shared/actions/builtInActions.ts';
import type { ActionOverride } from '../../../../../shared/records/actions.ts';

/** The default growth factor of an action, and the highest one. See `AmountSettings`. */
export const DEFAULT_GROWTH_FACTOR = 10;
export const MAX_GROWTH_FACTOR = 50;

/**
 * How much an action does: either a fixed amount, or more, the further the game is from its goal. Stored
 * actions call the second kind `dynamic`.
 */
export interface AmountSettings {
  /** Only used if the amount doesn't grow. */
  fixedAmount: number;
  growsWithGoalDistance: boolean;
  /** How fast the amount grows with the distance. Ignored if the amount is fixed. */
  growthFactor: number;
}

export const getBuiltInAmountSettings = (
  actionDefaults?: ActionAnimEntry,
  currentOverride?: ActionOverride,
): AmountSettings => ({
  fixedAmount: currentOverride?.amount ?? actionDefaults?.baseAmount ?? 1,
  growsWithGoalDistance: currentOverride?.dynamic ?? false,
  growthFactor: currentOverride?.dynamicStrength ?? DEFAULT_GROWTH_FACTOR,
});

/**
 * Applies changes to the amount that the streamer has set for a built-in action. Returns what to store
 * instead of the action's defaults, or undefined if only defaults remain. When a fixed amount is reset, the
 * growth factor is reset, too.
 */
export function getNewActionOverride(
  actionDefaults: ActionAnimEntry,
  currentOverride: ActionOverride | undefined,
  changes: Partial<AmountSettings>,
): ActionOverride | undefined {
  const { fixedAmount, growsWithGoalDistance, growthFactor } = {
    ...getBuiltInAmountSettings(actionDefaults, currentOverride),
    ...changes,
  };
  const isDefaultAmount = !growsWithGoalDistance && fixedAmount === (actionDefaults.baseAmount ?? 1);
  if (isDefaultAmount && (growthFactor === DEFAULT_GROWTH_FACTOR || 'fixedAmount' in changes))
    return undefined;
  if (!actionDefaults.dynamicOptional) return { amount: fixedAmount };
  return { amount: fixedAmount, dynamic: growsWithGoalDistance, dynamicStrength: growthFactor };
}
