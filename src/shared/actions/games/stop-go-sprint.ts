import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    step: { gift: 5655, effect: 'heal', amount: 2 },
    sprint: { gift: 5487, effect: 'heal', amount: 5 },
    banana: { gift: 5269, effect: 'damage', amount: 2 },
    shield: { gift: 8913, effect: 'trigger' },
    pie: { gift: 5853, effect: 'damage', amount: 10 },
    rocket: { gift: 5585, effect: 'damage', amount: 40 },
    searchlight: { gift: 11046, effect: 'reset' },
    blackout: { gift: 6968, studioHidden: true },
    jetpack: { gift: 5660, effect: 'heal', amount: 40 },
    freeze: { follow: true, effect: 'trigger', anim: 'shield' },
  },
  customAnimations: {
    step: { amount: 2 },
    sprint: { amount: 5 },
    banana: { amount: 2 },
    pie: { amount: 10 },
    rocket: { amount: 40 },
    jetpack: { amount: 40 },
  },
};
