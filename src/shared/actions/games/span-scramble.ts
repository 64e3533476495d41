import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    planks_a: { giftId: 5655, effect: 'build', amount: 3, animationId: 'planks' },
    planks_b: { giftId: 5269, effect: 'build', amount: 3, animationId: 'planks' },
    boost_a: { giftId: 8913, effect: 'build', amount: 8, animationId: 'boost' },
    boost_b: { giftId: 5487, effect: 'build', amount: 8, animationId: 'boost' },
    freeze_a: { giftId: 5879, effect: 'trigger', animationId: 'freeze' },
    freeze_b: { giftId: 5660, effect: 'trigger', animationId: 'freeze' },
    sabotage_a: { giftId: 5853, effect: 'destroy', amount: 5, animationId: 'sabotage' },
    sabotage_b: { giftId: 5585, effect: 'destroy', amount: 5, animationId: 'sabotage' },
  },
  customAnimations: {
    planks: {},
    boost: {},
    freeze: { amount: 3 },
    sabotage: {},
  },
};
