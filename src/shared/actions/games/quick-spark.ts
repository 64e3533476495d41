/*
 * Declares actions of two sorts: some carry an effect, while others, such as slap and wheel, give
 * only a key and a trigger.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * The up and down amounts are written twice and agree: up5 is 5 in builtIn and again in
 * customAnimations. cheer and heckle state their triggers with defaultLikes and firesOnFollow,
 * where other games use defaultTrigger.
 */
export const actions: GameActions = {
  builtIn: {
    slap: { defaultGiftId: 5655 },
    addtime: { defaultGiftId: 5269 },
    burn: { defaultGiftId: 6064 },
    down1: { defaultGiftId: 5853, effect: 'damage', amount: 1 },
    up1: { defaultGiftId: 8913, effect: 'heal', amount: 1 },
    freeze: { defaultGiftId: 5879 },
    save: { defaultGiftId: 6968 },
    wheel: { defaultGiftId: 5658 },
    up5: { defaultGiftId: 5660, effect: 'heal', amount: 5 },
    down5: { defaultGiftId: 5585, effect: 'damage', amount: 5 },
    reset: { defaultGiftId: 11046, effect: 'reset' },
    winminus: { defaultGiftId: 6090, effect: 'winminus' },
    winplus: { defaultGiftId: 6646, effect: 'winplus' },
    cheer: { defaultLikes: 20 },
    heckle: { firesOnFollow: true },
  },
  customAnimations: {
    up1: { amount: 1 },
    down1: { amount: 1 },
    up5: { amount: 5 },
    down5: { amount: 5 },
    reset: {},
  },
};
