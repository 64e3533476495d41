import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    step: { giftId: 5655, effect: 'heal', amount: 2 },
    sprint: { giftId: 5487, effect: 'heal', amount: 5 },
    banana: { giftId: 5269, effect: 'damage', amount: 2 },
    shield: { giftId: 8913, effect: 'trigger' },
    pie: { giftId: 5853, effect: 'damage', amount: 10 },
    rocket: { giftId: 5585, effect: 'damage', amount: 40 },
    searchlight: { giftId: 11046, effect: 'reset' },
    blackout: { giftId: 6968, isHiddenInStudio: true },
    jetpack: { giftId: 5660, effect: 'heal', amount: 40 },
    freeze: { follow: true, effect: 'trigger', animationId: 'shield' },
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
