import { type CountedTrigger, createCountedTrigger, isCountedTriggerType } from './actions/triggerTypes.ts';
import { asRecord, parseNumberOrNaN } from './fields.ts';
import type { BindingValue, GameBindings } from './records/bindings.ts';

/** Saved instead of a gift id, it switches an action off. No gift has this id. */
export const BINDING_OFF = 999_999_999;

export interface GiftTrigger {
  type: 'gift';
  giftId: number;
}

export const parseGiftId = (value: unknown) => {
  if (typeof value !== 'number' && typeof value !== 'string') return null;
  // Old settings may contain texts such as "5655abc".
  const id = Number.parseInt(String(value), 10);
  return id > 0 ? id : null;
};

/** Returns a whole number that is 1 or higher. Returns 1 if `value` isn't a number. */
export const toPositiveInteger = (value: unknown): number =>
  Math.max(1, Math.round(parseNumberOrNaN(value)) || 1);
const readThreshold = (value: unknown) => Math.min(1_000_000, toPositiveInteger(value));

/**
 * Reads what fires an action, in any of its saved forms: `5655`, `{ type: 'gift', giftId: 5655 }`,
 * `{ type: 'likes', threshold: 100 }` or `{ type: 'follow' }`. Null if it is invalid.
 */
export function normaliseBindingValue(storedTrigger: unknown): GiftTrigger | CountedTrigger | null {
  const plainGiftId = parseGiftId(storedTrigger);
  if (plainGiftId) return { type: 'gift', giftId: plainGiftId };
  const { type, giftId, threshold } = asRecord(storedTrigger);
  if (isCountedTriggerType(type)) return createCountedTrigger(type, readThreshold(threshold));
  const giftIdInObject = type === 'gift' && parseGiftId(giftId);
  return giftIdInObject ? { type: 'gift', giftId: giftIdInObject } : null;
}

/** Converts a trigger to the form in which it is saved: a gift is only its id. */
export function toStoredTrigger(triggerInAnyForm: unknown): BindingValue | null {
  const trigger = normaliseBindingValue(triggerInAnyForm);
  return trigger?.type === 'gift' ? trigger.giftId : trigger;
}

/**
 * Returns what fires the actions, for the running game. Games only handle gifts themselves. For an action
 * with another trigger, the game gets `BINDING_OFF`, and the launcher fires the action.
 */
export function toGameBindings(storedTriggersByActionId: Record<string, unknown>): GameBindings {
  const giftEntries: [string, number][] = [];
  const countedTriggerEntries: [string, number][] = [];
  for (const [actionId, storedTrigger] of Object.entries(storedTriggersByActionId)) {
    const trigger = normaliseBindingValue(storedTrigger);
    if (trigger?.type === 'gift') giftEntries.push([actionId, trigger.giftId]);
    else if (trigger) countedTriggerEntries.push([actionId, BINDING_OFF]);
  }
  return Object.fromEntries([...giftEntries, ...countedTriggerEntries]);
}
