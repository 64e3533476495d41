/*
 * Declares seven actions with the trigger effect and no amount, six of them for gifts.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * comfort fires on a follow, so it gives a defaultTrigger in place of a gift id.
 */
export const actions: GameActions = {
  builtIn: {
    standard: { defaultGiftId: 5655, effect: 'trigger' },
    comfort: { defaultTrigger: { type: 'follow' }, effect: 'trigger' },
    business: { defaultGiftId: 5487, effect: 'trigger' },
    first: { defaultGiftId: 8913, effect: 'trigger' },
    dome: { defaultGiftId: 5879, effect: 'trigger' },
    royal: { defaultGiftId: 5585, effect: 'trigger' },
    cab: { defaultGiftId: 11046, effect: 'trigger' },
  },
  customAnimations: null,
};
