import { useState } from 'react';
import { BINDING_OFF } from '../../../../../shared/bindingValue.ts';
import type { BindingValue, GiftBindings } from '../../../../../shared/records/bindings.ts';
import { bindAction } from '../../../data/gifts/gameActions.ts';

/** Switches actions off, and on again with exactly what fired them before. It remembers for as long as the panel is there. */
export function useActionSwitch(gameId: string, bindings: GiftBindings) {
  const [before] = useState(() => new Map<string, BindingValue | undefined>());
  return (actionId: string, isOn: boolean) => {
    if (!isOn) before.set(actionId, bindings[actionId]);
    bindAction(gameId, actionId, isOn ? (before.get(actionId) ?? null) : BINDING_OFF);
  };
}
