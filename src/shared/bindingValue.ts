import { asRecord, toNumber } from './fields.ts';
import {
  type BindingValue,
  type CountBinding,
  COUNTED_TRIGGER_TYPES,
  type FollowBinding,
  type GameBindings,
} from './records/bindings.ts';

/** Saved instead of a gift id, it switches an action off. No gift has this id. */
export const BINDING_OFF = 999_999_999;

export interface GiftBinding {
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
export const toPositiveInteger = (value: unknown): number => Math.max(1, Math.round(toNumber(value)) || 1);
const readThreshold = (value: unknown) => Math.min(1_000_000, toPositiveInteger(value));

export const isCountedTriggerType = (type: unknown): type is CountBinding['type'] =>
  (COUNTED_TRIGGER_TYPES as readonly unknown[]).includes(type);

/**
 * Reads a binding in any of its saved forms: `5655`, `{ type: 'gift', giftId: 5655 }`, `{ type: 'likes',
 * threshold: 100 }` or `{ type: 'follow' }`. Null if it is invalid.
 */
export function normaliseBindingValue(
  storedBinding: unknown,
): GiftBinding | CountBinding | FollowBinding | null {
  const bareGiftId = parseGiftId(storedBinding);
  if (bareGiftId) return { type: 'gift', giftId: bareGiftId };
  const { type, giftId, threshold } = asRecord(storedBinding);
  if (isCountedTriggerType(type)) return { type, threshold: readThreshold(threshold) };
  if (type === 'follow') return { type };
  const nestedGiftId = type === 'gift' && parseGiftId(giftId);
  return nestedGiftId ? { type: 'gift', giftId: nestedGiftId } : null;
}

/** Converts a binding to the form in which it is saved: a gift is only its id. */
export function toStoredBinding(bindingOrGiftId: unknown): BindingValue | null {
  const binding = normaliseBindingValue(bindingOrGiftId);
  return binding?.type === 'gift' ? binding.giftId : binding;
}

/**
 * Returns the bindings for the running game. Games only handle gifts themselves. If likes or follows fire an
 * action, the launcher counts them, and the game gets `BINDING_OFF` for that action.
 */
export function toGameBindings(storedBindings: Record<string, unknown>): GameBindings {
  const giftEntries: [string, number][] = [];
  const switchedOffEntries: [string, number][] = [];
  for (const [actionId, storedBinding] of Object.entries(storedBindings)) {
    const binding = normaliseBindingValue(storedBinding);
    if (binding?.type === 'gift') giftEntries.push([actionId, binding.giftId]);
    else if (binding) switchedOffEntries.push([actionId, BINDING_OFF]);
  }
  return Object.fromEntries([...giftEntries, ...switchedOffEntries]);
}
