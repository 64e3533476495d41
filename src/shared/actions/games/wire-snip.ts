/*
 * Declares heals, damage and one trigger action, none of them with an amount.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * cheer and heckle borrow the animations of actions with the same effect: ice heals like cheer,
 * and slime damages like heckle. STICKER_TABLE lists neither of the two for this game.
 */
export const actions: GameActions = {
  builtIn: {
    ice: { defaultGiftId: 5655, effect: 'heal' },
    slime: { defaultGiftId: 5269, effect: 'damage' },
    bucket: { defaultGiftId: 8913, effect: 'heal' },
    slap: { defaultGiftId: 5853, effect: 'damage' },
    scissors: { defaultGiftId: 5879, effect: 'trigger' },
    torch: { defaultGiftId: 5585, effect: 'damage' },
    detonator: { defaultGiftId: 11046, effect: 'damage' },
    chain: { defaultGiftId: 6646, effect: 'damage' },
    save: { defaultGiftId: 5660, effect: 'heal' },
    cheer: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', animationId: 'ice' },
    heckle: { defaultTrigger: { type: 'follow' }, effect: 'damage', animationId: 'slime' },
  },
};
