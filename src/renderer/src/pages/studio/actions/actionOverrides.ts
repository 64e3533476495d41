import type { ActionAnimEntry } from '../../../../../shared/actions/builtInActions.ts';
import type { ActionOverride } from '../../../../../shared/records/actions.ts';

/** The default and the highest `gameAmountFactor`. */
export const DEFAULT_GAME_AMOUNT_FACTOR = 10;
export const MAX_GAME_AMOUNT_FACTOR = 50;

/**
 * How much an action does: either a fixed amount, or an amount that the game calculates. That one is larger,
 * the further the game is from its goal. Stored actions call it `dynamic`.
 */
export interface EffectAmountSettings {
  /** Ignored if the game calculates the amount. */
  fixedAmount: number;
  isAmountChosenByGame: boolean;
  /** How strongly the amount grows with that distance, from 1 to 50. Ignored if the amount is fixed. */
  gameAmountFactor: number;
}

export const getEffectAmountOfBuiltIn = (
  actionDefaults?: ActionAnimEntry,
  currentOverride?: ActionOverride,
): EffectAmountSettings => ({
  fixedAmount: currentOverride?.amount ?? actionDefaults?.baseAmount ?? 1,
  isAmountChosenByGame: currentOverride?.dynamic ?? false,
  gameAmountFactor: currentOverride?.dynamicStrength ?? DEFAULT_GAME_AMOUNT_FACTOR,
});

/**
 * Applies changes to the amount that the streamer has set for a built-in action. Returns what to store
 * instead of the action's defaults, or undefined if only defaults remain. When a fixed amount is reset,
 * `gameAmountFactor` is reset, too.
 */
export function createAmountOverrideUnlessDefault(
  actionDefaults: ActionAnimEntry,
  currentOverride: ActionOverride | undefined,
  changes: Partial<EffectAmountSettings>,
): ActionOverride | undefined {
  const { fixedAmount, isAmountChosenByGame, gameAmountFactor } = {
    ...getEffectAmountOfBuiltIn(actionDefaults, currentOverride),
    ...changes,
  };
  const isDefaultAmount = !isAmountChosenByGame && fixedAmount === (actionDefaults.baseAmount ?? 1);
  if (isDefaultAmount && (gameAmountFactor === DEFAULT_GAME_AMOUNT_FACTOR || 'fixedAmount' in changes))
    return undefined;
  if (!actionDefaults.dynamicOptional) return { amount: fixedAmount };
  return { amount: fixedAmount, dynamic: isAmountChosenByGame, dynamicStrength: gameAmountFactor };
}
