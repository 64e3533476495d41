/*
 * Declares four kinds of action in pairs, with the suffixes _a and _b and a separate gift for each
 * half.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Both halves share an animation through animationId, so planks_a and planks_b need just the one
 * planks entry. Change an amount in both halves to keep a pair even: planks build 3, boosts 8.
 */
export const actions: GameActions = {
  builtIn: {
    planks_a: { defaultGiftId: 5655, effect: 'build', amount: 3, animationId: 'planks' },
    planks_b: { defaultGiftId: 5269, effect: 'build', amount: 3, animationId: 'planks' },
    boost_a: { defaultGiftId: 8913, effect: 'build', amount: 8, animationId: 'boost' },
    boost_b: { defaultGiftId: 5487, effect: 'build', amount: 8, animationId: 'boost' },
    freeze_a: { defaultGiftId: 5879, effect: 'trigger', animationId: 'freeze' },
    freeze_b: { defaultGiftId: 5660, effect: 'trigger', animationId: 'freeze' },
    sabotage_a: { defaultGiftId: 5853, effect: 'destroy', amount: 5, animationId: 'sabotage' },
    sabotage_b: { defaultGiftId: 5585, effect: 'destroy', amount: 5, animationId: 'sabotage' },
  },
  customAnimations: {
    planks: {},
    boost: {},
    freeze: { amount: 3 },
    sabotage: {},
  },
  extraStickers: ['mega', 'cheer'],
};
