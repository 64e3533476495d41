/*
 * Declares eight actions with the trigger effect, seven of them tied to a gift.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * join has an effect but no default gift, likes or follow, unlike the entries above it.
 */
export const actions: GameActions = {
  builtIn: {
    nitro: { defaultGiftId: 5655, effect: 'trigger' },
    bumper: { defaultGiftId: 5487, effect: 'trigger' },
    shockwave: { defaultGiftId: 5879, effect: 'trigger' },
    giant: { defaultGiftId: 5660, effect: 'trigger' },
    wrecking: { defaultGiftId: 7168, effect: 'trigger' },
    meteor: { defaultGiftId: 11046, effect: 'trigger' },
    king: { defaultGiftId: 6646, effect: 'trigger' },
    join: { effect: 'trigger' },
  },
  customAnimations: null,
};
