import { BINDING_OFF, parseGiftId, toPositiveInteger } from '../bindingValues.ts';
import type { BindingValue } from '../records/bindings.ts';
import {
  createCountedTrigger,
  hasThreshold,
  isCountedTriggerType,
  type TriggerType,
} from './triggerTypes.ts';

/** What fires an action, in the form in which Studio edits it. */
export interface ActionTrigger {
  type: TriggerType['type'];
  /**
   * The gift that fires the action. For other triggers, this is the action's default gift, so that Studio can
   * offer it when the streamer switches back to gifts. 0 if the action has no default gift, null if the action
   * is unknown.
   */
  giftId: number | null;
  /** How many events, such as likes, fire the action. 1 if the trigger has no threshold. */
  threshold: number;
}

/** Check this before you call `resolveBinding`: it would take `BINDING_OFF` for the id of a gift. */
export const isBindingOff = (bindingValue: unknown): boolean => bindingValue === BINDING_OFF;

/** Returns what fires an action: the saved binding, or else the action's default. */
export function resolveBinding(
  savedBindingValue: unknown,
  defaultGiftId: number | null,
  defaultBindingValue?: BindingValue | null,
): ActionTrigger {
  const bindingValue = savedBindingValue ?? defaultBindingValue;
  const toGiftTrigger = (giftIdToCheck: unknown): ActionTrigger => ({
    type: 'gift',
    giftId: parseGiftId(giftIdToCheck) ?? defaultGiftId,
    threshold: 1,
  });
  if (typeof bindingValue !== 'object' || bindingValue === null) return toGiftTrigger(bindingValue);
  const { type, threshold, giftId } = bindingValue as Record<string, unknown>;
  if (!isCountedTriggerType(type)) return toGiftTrigger(giftId);
  const giftIdIfSwitchedToGift = defaultGiftId;
  return {
    type,
    giftId: giftIdIfSwitchedToGift,
    threshold: hasThreshold(type) ? toPositiveInteger(threshold) : 1,
  };
}

/**
 * Converts a trigger to the form in which it is saved. Null if the action has its default trigger, which
 * isn't saved.
 */
export function toBindingValue({ type, giftId, threshold }: ActionTrigger): BindingValue | null {
  return type === 'gift' ? giftId : createCountedTrigger(type, toPositiveInteger(threshold));
}
