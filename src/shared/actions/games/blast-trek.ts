/*
 * Binds gifts, likes and a follow to this game's actions, with animation entries just for the
 * level changes and the reset.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Amounts in customAnimations repeat those in builtIn, so up5 holds 5 in both places; change the
 * two together.
 */
export const actions: GameActions = {
  builtIn: {
    slap: { gift: 5655 },
    fumble: { isNew: true },
    addtime: { gift: 5269 },
    burn: { gift: 6064 },
    down1: { gift: 5853, effect: 'damage', amount: 1 },
    up1: { gift: 8913, effect: 'heal', amount: 1 },
    freeze: { gift: 5879 },
    save: { gift: 6968 },
    wheel: { gift: 5658 },
    up5: { gift: 5660, effect: 'heal', amount: 5 },
    down5: { gift: 5585, effect: 'damage', amount: 5 },
    reset: { gift: 11046, effect: 'reset' },
    winminus: { gift: 6090, effect: 'winminus' },
    winplus: { gift: 6646, effect: 'winplus' },
    cheer: { likes: 20 },
    heckle: { follow: true },
  },
  customAnimations: {
    up1: { amount: 1 },
    down1: { amount: 1 },
    up5: { amount: 5 },
    down5: { amount: 5 },
    reset: {},
  },
};
