/*
 * Binds five gifts to one heal, three damage actions and a reset, each with an animation entry.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * jetpack and down_draft mirror each other at 80.
 */
export const actions: GameActions = {
  builtIn: {
    jetpack: { defaultGiftId: 5655, effect: 'heal', amount: 80, dynamicOptional: true },
    monster_drop: { defaultGiftId: 5269, effect: 'damage', amount: 30 },
    soggy_ink: { defaultGiftId: 5879, effect: 'damage', amount: 25 },
    down_draft: { defaultGiftId: 5853, effect: 'damage', amount: 80 },
    eraser: { defaultGiftId: 11046, effect: 'reset' },
  },
  customAnimations: {
    jetpack: {},
    monster_drop: {},
    down_draft: {},
    soggy_ink: {},
    eraser: {},
  },
};
