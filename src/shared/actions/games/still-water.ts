/*
 * Declares heals and damage of 1 and 4, a reset, and actions with a trigger but no effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * The key carries the size, so a new amount for up4 touches builtIn, customAnimations and the name
 * itself. cheer and heckle borrow the stickers decoy and pebble, as in STICKER_TABLE.
 */
export const actions: GameActions = {
  builtIn: {
    pebble: { defaultGiftId: 5655 },
    decoy: { defaultGiftId: 5269 },
    push: { defaultGiftId: 5487 },
    up1: { defaultGiftId: 8913, effect: 'heal', amount: 1 },
    down1: { defaultGiftId: 5853, effect: 'damage', amount: 1 },
    hunt: { defaultGiftId: 6007 },
    save: { defaultGiftId: 6968 },
    reset: { defaultGiftId: 11046, effect: 'reset' },
    down4: { defaultGiftId: 5585, effect: 'damage', amount: 4 },
    up4: { defaultGiftId: 5660, effect: 'heal', amount: 4 },
    cheer: { defaultTrigger: { type: 'likes', threshold: 20 } },
    heckle: { defaultTrigger: { type: 'follow' } },
  },
  customAnimations: {
    up1: { amount: 1 },
    down1: { amount: 1 },
    up4: { amount: 4 },
    down4: { amount: 4 },
    reset: {},
  },
  stickerFiles: { cheer: 'decoy', heckle: 'pebble' },
};
