import type { ActionAnimEntry } from '../../../../../shared/actions/builtInActions.ts';
import type { ActionOverride } from '../../../../../shared/records/actions.ts';

/** The usual strength of an action that grows with the distance to the goal, and the greatest. */
export const STRENGTH = 10;
export const MAX_STRENGTH = 50;

/** How much an action of the game does, as the streamer has set it. */
export interface ActionPower {
  amount: number;
  isDynamic: boolean;
  strength: number;
}

export const powerOf = (entry?: ActionAnimEntry, override?: ActionOverride): ActionPower => ({
  amount: override?.amount ?? entry?.baseAmount ?? 1,
  isDynamic: override?.dynamic ?? false,
  strength: override?.dynamicStrength ?? STRENGTH,
});

/** Undefined once everything is as the game ships it: a strength that doesn't count goes with the last amount. */
export function overridePower(
  entry: ActionAnimEntry,
  override: ActionOverride | undefined,
  change: Partial<ActionPower>,
): ActionOverride | undefined {
  const { amount, isDynamic, strength } = { ...powerOf(entry, override), ...change };
  const isUsual = !isDynamic && amount === (entry.baseAmount ?? 1);
  if (isUsual && (strength === STRENGTH || 'amount' in change)) return undefined;
  if (!entry.dynamicOptional) return { amount };
  return { amount, dynamic: isDynamic, dynamicStrength: strength };
}
