import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    planks_a: { gift: 5655, effect: 'build', amount: 3, anim: 'planks' },
    planks_b: { gift: 5269, effect: 'build', amount: 3, anim: 'planks' },
    boost_a: { gift: 8913, effect: 'build', amount: 8, anim: 'boost' },
    boost_b: { gift: 5487, effect: 'build', amount: 8, anim: 'boost' },
    freeze_a: { gift: 5879, effect: 'trigger', anim: 'freeze' },
    freeze_b: { gift: 5660, effect: 'trigger', anim: 'freeze' },
    sabotage_a: { gift: 5853, effect: 'destroy', amount: 5, anim: 'sabotage' },
    sabotage_b: { gift: 5585, effect: 'destroy', amount: 5, anim: 'sabotage' },
  },
  customAnimations: {
    planks: {},
    boost: {},
    freeze: { amount: 3 },
    sabotage: {},
  },
};
