import { useState } from 'react';
import { BINDING_OFF } from '../../../../../shared/bindingValues.ts';
import type { BindingValue, GiftBindings } from '../../../../../shared/records/bindings.ts';
import { setActionTrigger } from '../../../data/gifts/gameActions.ts';

/**
 * Returns a function that switches an action on or off. When an action is switched on again, it gets back its
 * previous trigger, which is remembered until the panel is closed.
 */
export function useSetActionEnabled(gameId: string, bindings: GiftBindings) {
  const [previousBindings] = useState(() => new Map<string, BindingValue | undefined>());
  return (actionId: string, isEnabled: boolean) => {
    if (!isEnabled) previousBindings.set(actionId, bindings[actionId]);
    setActionTrigger(gameId, actionId, isEnabled ? (previousBindings.get(actionId) ?? null) : BINDING_OFF);
  };
}
