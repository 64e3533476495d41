import type { ActionAnimEntry } from '../../../../../shared/actions/builtInActions.ts';
import type { ActionOverride } from '../../../../../shared/records/actions.ts';

/**
 * The default strength of a dynamic action, and the highest one. A dynamic action has no fixed amount: it
 * does more, the further the game is from its goal.
 */
export const DEFAULT_STRENGTH = 10;
export const MAX_STRENGTH = 50;

/** How much an action does. If the action is dynamic, `strength` counts, otherwise `amount`. */
export interface ActionPower {
  amount: number;
  isDynamic: boolean;
  strength: number;
}

export const getBuiltInActionPower = (
  animEntry?: ActionAnimEntry,
  override?: ActionOverride,
): ActionPower => ({
  amount: override?.amount ?? animEntry?.baseAmount ?? 1,
  isDynamic: override?.dynamic ?? false,
  strength: override?.dynamicStrength ?? DEFAULT_STRENGTH,
});

/**
 * Applies a change to the amount or strength that the streamer has set for a built-in action. Returns
 * undefined if only defaults remain. When the amount is reset, the strength is reset, too, unless the action
 * is dynamic.
 */
export function applyPowerChange(
  animEntry: ActionAnimEntry,
  override: ActionOverride | undefined,
  change: Partial<ActionPower>,
): ActionOverride | undefined {
  const { amount, isDynamic, strength } = { ...getBuiltInActionPower(animEntry, override), ...change };
  const hasDefaultAmount = !isDynamic && amount === (animEntry.baseAmount ?? 1);
  if (hasDefaultAmount && (strength === DEFAULT_STRENGTH || 'amount' in change)) return undefined;
  if (!animEntry.dynamicOptional) return { amount };
  return { amount, dynamic: isDynamic, dynamicStrength: strength };
}
